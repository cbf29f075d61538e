// The notification dots of events. A dot is visible while at least one of its reasons applies. The reasons are listed
// in the screen template, for example:
//
//     UINotiHalloweenPass   InEvent Event=Halloween EventDot Marks=PassReached
#include "engine/screen/Image.h"
#include "panels/UINoti.h"
#include "save/Search.h"
#include "ui/events/pattern/EventPart.h"

// Reasons for showing a dot. Some of them differ only in one detail, because the events follow different rules.
ENUM(EventMark,
     Tickets,        // the event is active and the player has a ticket
     Missions,       // a mission reward can be claimed
     PassReached,    // a reached step of the pass has unclaimed rewards, which the player may have to buy first
     PassClaimable,  // like PassReached, but only for rewards that the player can claim without buying them
     PassEnd,        // the last step of the pass is reached
     Shop,           // the player can buy an item
     Affordable,     // the player has enough tokens for an item, no matter whether it is sold out
     FirstPackage,   // the free package has never been claimed
     PackageLeft)    // the free package can be claimed, possibly once more

namespace {
// Returns the free package, which is the first one of each event. Returns nullptr if the event has no packages.
const PackageEntity* FindFreePackage(const EventSpec& event) {
    const PackageTable& packages = event.Packages.GetPackages();
    return packages.begin() == packages.end() ? nullptr : &*packages.begin();
}

bool CanClaimPassReward(const RewardTrack& pass) {
    return pass.FindLastClaimedStep() < pass.GetProgress().LastReachedStep;
}

bool IsReasonForDot(EventMark reason, const EventSpec& event) {
    auto canAfford = [&event](const ShopItemEntity& item) { return event.Shop->CanAfford(item); };
    auto canBuy = [&](const ShopItemEntity& item) { return canAfford(item) && event.Shop->IsAvailable(item); };
    switch (reason) {
        case EventMark::Tickets:
            return event.Window.IsActive() && event.Ticket.GetCount() > 0;
        case EventMark::Missions:
            return event.Window.IsActive() && event.Missions.HasUnclaimedReward();
        case EventMark::PassReached:
            return event.Track->HasUnclaimedReward();
        case EventMark::PassClaimable:
            return CanClaimPassReward(*event.Track);
        case EventMark::PassEnd:
            return event.Track->GetProgress().GetFraction() >= 1;
        case EventMark::Shop:
            return std::ranges::any_of(event.Shop->Rows, canBuy);
        case EventMark::Affordable:
            return std::ranges::any_of(event.Shop->Rows, canAfford);
        case EventMark::FirstPackage: {
            const PackageEntity* freePackage = FindFreePackage(event);
            return freePackage && event.Packages.GetTakenCount(freePackage->Id) == 0;
        }
        case EventMark::PackageLeft: {
            const PackageEntity* freePackage = FindFreePackage(event);
            return freePackage && event.Packages.GetRemainingPurchases(*freePackage) > 0;
        }
    }
    return false;
}

class EventDot : public UINoti, public NeedsEvent {
public:
    std::vector<EventMark> Marks;
    FIELDS_AFTER(UINoti, Marks)

    bool HasNoti() override {
        return std::ranges::any_of(Marks, [this](EventMark reason) { return IsReasonForDot(reason, GetSpec()); });
    }
    void Redraw() override {
        content->GetComponent<Image>()->SetPicture(PromisesReward() ? "Dot" : "Event/QuietDot");
        UINoti::Redraw();
    }

private:
    const EventSpec& GetSpec() const { return EventSpec::Get(Owner().FindComponentInParents<InEvent>()->Event); }

    // Whether the dot is red, because the player can claim a reward of the missions or the pass at once. All other dots
    // are less conspicuous.
    bool PromisesReward() const {
        const bool concernsMissions = Contains(Marks, EventMark::Missions);
        const bool concernsPass = Contains(Marks, EventMark::PassReached) || Contains(Marks, EventMark::PassClaimable);
        return (concernsMissions && IsReasonForDot(EventMark::Missions, GetSpec())) ||
               (concernsPass && IsReasonForDot(EventMark::PassClaimable, GetSpec()));
    }
};
COMPONENT(EventDot, UINoti);
}  // namespace
