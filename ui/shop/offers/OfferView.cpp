// Shows an offer on a card or in a pop-up. All templates have a background, a name, a picture, rewards and a price. The
// other parts are optional: a figure, the old price, the discount, the value, the purchase limit, and the time. Their
// functions return nullptr if the template does not contain them.
#include "ui/shop/offers/OfferView.h"

#include "engine/device/Language.h"
#include "engine/world/Template.h"
#include "framework/Draws.h"
#include "framework/Texts.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/store/Sale.h"
#include "services/store/PurchaseService.h"
#include "ui/events/spec/EventTimeWindow.h"
#include "ui/events/spec/RewardTrack.h"

namespace {
// Does nothing if the template does not contain the text.
void SetOptionalText(Text* optionalText, const std::string& value) {
    if (optionalText) optionalText->SetText(value);
}

// Returns the hero or pet in an offer, or nullptr if the offer contains neither.
const LootData* FindHeroOrPet(const OfferEntity& offer) {
    for (const LootData& reward : offer.Reward)
        if (IsHeroOrPet(reward)) return &reward;
    return nullptr;
}

const Figure* FindFigure(const LootData& heroOrPet) {
    const int64_t id = heroOrPet.GetIdOrAmount();
    return Figure::Find(GetEnumName(heroOrPet.Type) + "/" + std::to_string(id));
}
}  // namespace

void OfferView::ShowOffer(OfferType offer) {
    type = offer;
    Template::ApplyStyle(*back, "offer" + GetEnumName(type));
    txtName->SetTerm("Offer/" + GetEnumName(type));
    ShowPicture();
    ShowRewards();
    ShowPrice();
    ChooseValueFormat();
    SetOptionalText(ValueMultiplier(), GetValueMultiplierText());
    if (PurchaseLimit()) ShowPurchaseLimit();
    ShowRemainingTime();
}

void OfferView::ShowPicture() {
    const LootData* heroOrPet = FindHeroOrPet(GetOfferData());
    Puppet* const figureView = FigureOfHeroOrPet();
    const bool showsFigure = figureView && heroOrPet;
    if (figureView) figureView->Owner().SetActive(showsFigure);
    if (showsFigure) figureView->puppet = FindFigure(*heroOrPet);
    imgArt->Owner().SetActive(!showsFigure);
    imgArt->SetPicture("Offer/" + GetEnumName(type));
}

void OfferView::ShowRewards() {
    std::vector<LootData> rewards = GetOfferData().Reward;
    if (!listsFigure) std::erase_if(rewards, IsHeroOrPet);
    UIRewardItem::ReplaceIcons(rewards, *lootContent);
    if (!PassLabel()) return;
    PassLabel()->SetActive(type == OfferType::BattlePass);
    PassLabel()->SetParent(*lootContent);  // becomes the last child again, after the new icons
}

void OfferView::ShowPrice() {
    const OfferEntity& offer = GetOfferData();
    txtPrice->SetText(PurchaseService::FormatPrice(offer.Product));
    SetOptionalText(PriceBeforeDiscount(), PurchaseService::FormatPriceBeforeDiscount(offer.Product, offer.Sale));
    SetOptionalText(Discount(), Format("-{0}%", offer.Sale));
}

// The format is random, so that neighboring offers look different. It stays the same while the offer is visible.
void OfferView::ChooseValueFormat() {
    if (valueFormat) return;
    valueFormat = isPack || MathExtension::RandomBool() ? ValueFormat::Factor : ValueFormat::Percentage;
}

// The value says how much more the rewards are worth than their price.
std::string OfferView::GetValueMultiplierText() const {
    const int factor = GetOfferData().XValue;
    return valueFormat == ValueFormat::Factor ? Format("X{0}", factor) : Format("{0}%", factor * 100);
}

void OfferView::ShowPurchaseLimit() {
    const int purchaseCount = Save::Offer.UnlockedOffers().at(type).PurchaseCount();
    PurchaseLimit()->SetTerm("Buy limit", {purchaseCount, GetOfferData().Limit});
}

void OfferView::ShowRemainingTime() {
    if (!Clock()) return;
    const std::optional<TimeSpan> timeLeft = FindTimeLeft();
    Clock()->SetActive(timeLeft.has_value());
    if (timeLeft) txtTime->SetText(Tr("Ends in") + " " + MathExtension::Show(*timeLeft));
}

// The offer for the pass ends together with the pass. Offers that the shop shows in pairs have no time limit.
std::optional<TimeSpan> OfferView::FindTimeLeft() const {
    const bool isPass = type == OfferType::BattlePass;
    if (isPass) return EventTimeWindow::Create(GameEvent::BattlePass).GetTimeLeft();
    const OfferSave& offer = Save::Offer.UnlockedOffers().at(type);
    const bool isSoldInPair = FindPairedOffer(type).has_value();
    const bool hasTimeLimit = !offer.Forever && !isSoldInPair;
    return hasTimeLimit ? std::optional(offer.GetTimeLeft()) : std::nullopt;
}

COMPONENT(OfferView);
