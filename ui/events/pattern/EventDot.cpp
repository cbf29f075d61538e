// The notification dots of events. The screen template lists the reasons for each dot, for example:
//
//     UINotiHalloweenPass   InEvent Event=Halloween EventDot Marks=PassReached
//
// The dot is visible while at least one of its reasons applies. It is red if the player can claim a reward at once.
#include "engine/screen/Image.h"
#include "panels/UINoti.h"
#include "ui/events/pattern/EventPart.h"

// Reasons for showing a dot. Use those for a pass or a shop only for events that have one.
ENUM(DotReason,
     Tickets,   // the event is active and the player has a ticket
     Missions,  // a mission reward can be claimed
     // For the tab of a pass: a reached step has unclaimed rewards, even if the player has to buy them first.
     PassReached,
     // For the button that opens the event: a reached step has rewards that the player can claim without buying them.
     PassClaimable,
     PassEnd,       // the last step of the pass is reached
     Shop,          // the player can buy an item
     Affordable,    // like Shop, but also if the item is sold out
     FirstPackage,  // for packages that are free once: the player has never claimed the free package
     PackageLeft)   // for packages that are free several times: the player can claim the free package again

namespace {
// Returns the free package, which is the first one of each event. Returns nullptr if the event has no packages.
const PackageEntity* FindFreePackage(const EventSpec& event) {
    const PackageTable& packages = event.Packages.GetPackages();
    return packages.begin() == packages.end() ? nullptr : &*packages.begin();
}

bool CanClaimPassReward(const RewardTrack& pass) {
    return pass.FindLastClaimedStep() < pass.GetProgress().LastReachedStep;
}

bool DoesReasonApply(DotReason reason, const EventSpec& event) {
    auto canAfford = [&event](const ShopItemEntity& item) { return event.Shop->CanAfford(item); };
    auto canBuy = [&](const ShopItemEntity& item) { return canAfford(item) && event.Shop->IsAvailable(item); };
    switch (reason) {
        case DotReason::Tickets:
            return event.Window.IsActive() && event.Ticket.GetCount() > 0;
        case DotReason::Missions:
            return event.Window.IsActive() && event.Missions.HasUnclaimedReward();
        case DotReason::PassReached:
            return event.Track->HasUnclaimedReward();
        case DotReason::PassClaimable:
            return CanClaimPassReward(*event.Track);
        case DotReason::PassEnd:
            return event.Track->GetProgress().GetFraction() >= 1;
        case DotReason::Shop:
            return std::ranges::any_of(event.Shop->Rows, canBuy);
        case DotReason::Affordable:
            return std::ranges::any_of(event.Shop->Rows, canAfford);
        case DotReason::FirstPackage: {
            const PackageEntity* freePackage = FindFreePackage(event);
            return freePackage && event.Packages.GetTakenCount(freePackage->Id) == 0;
        }
        case DotReason::PackageLeft: {
            const PackageEntity* freePackage = FindFreePackage(event);
            return freePackage && event.Packages.GetRemainingPurchases(*freePackage) > 0;
        }
    }
    return false;
}

// Whether the reason is a reward of the missions or the pass that the player can claim at once. Excludes premium
// rewards that the player would have to buy.
bool IsClaimableReward(DotReason reason, const EventSpec& event) {
    switch (reason) {
        case DotReason::Missions:
            return DoesReasonApply(DotReason::Missions, event);
        case DotReason::PassReached:
        case DotReason::PassClaimable:
            return CanClaimPassReward(*event.Track);
        default:
            return false;
    }
}

class EventDot : public UINoti, public NeedsEvent {
public:
    std::vector<DotReason> Marks;  // the reasons for showing this dot
    FIELDS_AFTER(UINoti, Marks)

    bool HasNoti() override {
        return std::ranges::any_of(Marks, [this](DotReason reason) { return DoesReasonApply(reason, GetSpec()); });
    }
    void Redraw() override {
        const bool isRed =
            std::ranges::any_of(Marks, [this](DotReason reason) { return IsClaimableReward(reason, GetSpec()); });
        content->GetComponent<Image>()->SetPicture(isRed ? "Dot" : "Event/QuietDot");
        UINoti::Redraw();
    }

private:
    const EventSpec& GetSpec() const { return EventSpec::Get(Owner().FindComponentInParents<InEvent>()->Event); }
};
COMPONENT(EventDot, UINoti);
}  // namespace
