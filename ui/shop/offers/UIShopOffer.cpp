/*
 * Fills a section of the shop and keeps it current. Redraw() updates the single cards before it
 * compares their badges, because the comparison reads the availability stored by each update. The
 * countdown checks the cards every second and redraws the section when one has run out.
 */
#include "panels/RecordView.h"
#include "save/store/ZonePacks.h"
#include "ui/shop/offers/UIOfferItem.h"
#include "ui/shop/offers/UIZonePackage.h"

namespace {
// The shop's section with single offers, pairs of packs, and packs for completed zones.
class UIShopOffer : public RecordView<> {
public:
    Object* content = nullptr;
    std::vector<UIOfferItem*> offers;
    std::vector<UICouplePack*> couple;  // pairs of packs
    UIZonePackage* uiZonePackage = nullptr;
    FIELDS(content, offers, couple, uiZonePackage)

private:
    void OnEnable() override {
        RecordView::OnEnable();
        RunWhileActive(CountDown(), Segment::Real);
    }

    void Redraw() override {
        for (UIOfferItem* offer : offers) offer->UpdateCard(/*remainsVisible=*/false);
        EnlargeBadgeOfBestOffer();
        for (UICouplePack* packPair : couple) packPair->UpdateCards();
        uiZonePackage->SetData(Save::ZonePack.GetZonesWithUnboughtPack());
        const bool hasOffer = std::ranges::any_of(GetOfferCards(), &UIOfferItem::ShowsAvailableOffer);
        // Reads the flag that SetData() has just set from the list of zones.
        const bool hasZonePack = uiZonePackage->Owner().IsSelfActive();
        content->SetActive(hasOffer || hasZonePack);
    }

    // If all badges were large, none of them would stand out. The badges of packs are always small.
    void EnlargeBadgeOfBestOffer() {
        constexpr float smallScale = .62f, largeScale = .94f;
        const auto getVisibleValue = [](const UIOfferItem* offer) {
            return offer->ShowsAvailableOffer() ? offer->GetOfferData().XValue : 0;
        };
        // Unavailable offers count as 0, and the first of equal values wins. With the values 3, 5
        // and 5, the second badge gets the scale .94 and the others .62. `offers` must not be
        // empty, because the result is dereferenced.
        const UIOfferItem* bestOffer = *std::ranges::max_element(offers, {}, getVisibleValue);
        for (UIOfferItem* offer : offers)
            offer->value->Scale = Vec{1, 1} * (offer == bestOffer ? largeScale : smallScale);
    }

    Routine CountDown() {
        while (true) {
            co_await Seconds(1);
            const bool isAnyCardOutdated = std::ranges::any_of(GetOfferCards(), &UIOfferItem::HasJustRunOut);
            // Redraw() stores the new availability, so a card that it updates does not trigger
            // another redraw in the next second.
            if (isAnyCardOutdated) Redraw();
            for (UIOfferItem* offerCard : GetOfferCards())
                if (offerCard->IsActive()) offerCard->ShowRemainingTime();
        }
    }

    std::vector<UIOfferItem*> GetOfferCards() const { return content->FindComponentsInChildren<UIOfferItem>(); }
};
COMPONENT(UIShopOffer);
}  // namespace
