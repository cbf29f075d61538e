// The notification dots of events. The screen template lists what a dot watches, for example:
//
//     UINotiHalloweenPass   InEvent Event=Halloween EventDot Marks=PassReached
//
// The dot is visible if at least one of these reasons applies. It is red if the player can claim a reward at once.
#include "engine/screen/Image.h"
#include "panels/UINoti.h"
#include "ui/events/pattern/EventPart.h"

// Reasons for showing a dot, see GetColor(). Use those for a pass or a shop only for events that have one.
ENUM(DotReason, Tickets, Missions, PassReached, PassClaimable, PassEnd, Shop, Affordable, FirstPackage, PackageLeft)

namespace {
// What a reason contributes to the dot. If there are several reasons, the highest value counts.
enum class DotColor { None, Quiet, Red };

DotColor QuietIf(bool condition) { return condition ? DotColor::Quiet : DotColor::None; }
DotColor RedIf(bool condition) { return condition ? DotColor::Red : DotColor::None; }

bool CanClaimPassReward(const RewardTrack& pass) {
    return pass.FindLastClaimedStep() < pass.GetProgress().LastReachedStep;
}

// Returns the free package, which is the first one of each event. Returns nullptr if the event has no packages.
const PackageEntity* FindFreePackage(const PackageShop& shop) {
    const PackageTable& packages = shop.GetPackages();
    return packages.begin() == packages.end() ? nullptr : &*packages.begin();
}

DotColor GetColor(DotReason reason, const EventSpec& event) {
    const PackageEntity* freePackage = FindFreePackage(event.Packages);
    auto canAfford = [&event](const ShopItemEntity& item) { return event.Shop->CanAfford(item); };
    auto canBuy = [&](const ShopItemEntity& item) { return canAfford(item) && event.Shop->IsAvailable(item); };
    switch (reason) {
        case DotReason::Tickets:
            return QuietIf(event.Window.IsActive() && event.Ticket.GetCount() > 0);
        case DotReason::Missions:
            return RedIf(event.Window.IsActive() && event.Missions.HasUnclaimedReward());
        case DotReason::PassClaimable:
            return RedIf(CanClaimPassReward(*event.Track));
        case DotReason::PassReached:  // also counts premium rewards that the player would have to buy first
            return CanClaimPassReward(*event.Track) ? DotColor::Red : QuietIf(event.Track->HasUnclaimedReward());
        case DotReason::PassEnd:
            return QuietIf(event.Track->GetProgress().GetFraction() >= 1);
        case DotReason::Shop:
            return QuietIf(std::ranges::any_of(event.Shop->Rows, canBuy));
        case DotReason::Affordable:  // also counts items that are sold out
            return QuietIf(std::ranges::any_of(event.Shop->Rows, canAfford));
        case DotReason::FirstPackage:  // the player has never claimed the free package
            return QuietIf(freePackage && event.Packages.GetTakenCount(freePackage->Id) == 0);
        case DotReason::PackageLeft:  // the player can claim the free package, possibly again
            return QuietIf(freePackage && event.Packages.GetRemainingPurchases(*freePackage) > 0);
    }
    return DotColor::None;
}

class EventDot : public UINoti, public NeedsEvent {
public:
    std::vector<DotReason> Reasons;  // for showing this dot
    FIELDS_AFTER(UINoti, StoredAs("Marks") = Reasons)

    bool HasNoti() override { return GetColorOfDot() != DotColor::None; }
    void Redraw() override {
        content->GetComponent<Image>()->SetPicture(GetColorOfDot() == DotColor::Red ? "Dot" : "Event/QuietDot");
        UINoti::Redraw();
    }

private:
    DotColor GetColorOfDot() const {
        const EventSpec& event = EventSpec::Get(Owner().FindComponentInParents<InEvent>()->Event);
        DotColor color = DotColor::None;
        for (DotReason reason : Reasons) color = std::max(color, GetColor(reason, event));
        return color;
    }
};
COMPONENT(EventDot, UINoti);
}  // namespace
