// The notification dots of events. Each dot lists its reasons in the screen template.
#include "engine/screen/Image.h"
#include "panels/UINoti.h"
#include "save/Search.h"
#include "ui/events/pattern/EventPart.h"

// Reasons for showing a notification dot.
ENUM(EventMark,
     Tickets,        // the event is active and the player has a ticket
     Missions,       // a mission reward can be claimed
     PassReached,    // a reached step of the pass has unclaimed rewards, which the player may have to buy first
     PassClaimable,  // a reward of the pass can be claimed without another purchase
     PassEnd,        // the last step of the pass is reached
     Shop,           // the player can buy an item
     Affordable,     // the player can afford an item, even if it is sold out
     FirstPackage,   // the free package has not been claimed yet
     PackageLeft)    // the free package can be claimed

namespace {
// Returns the free package, which is the first one of each event. Returns nullptr if the event has no packages.
const PackageEntity* FindFreePackage(const EventSpec& event) {
    const PackageTable& packages = event.Packages.GetPackages();
    return packages.begin() == packages.end() ? nullptr : &*packages.begin();
}

bool HasNeverClaimedFreePackage(const EventSpec& event) {
    const PackageEntity* package = FindFreePackage(event);
    return package && event.Packages.GetTakenCount(package->Id) == 0;
}

bool CanClaimFreePackage(const EventSpec& event) {
    const PackageEntity* package = FindFreePackage(event);
    return package && event.Packages.GetRemainingPurchases(*package) > 0;
}

bool CanAffordAnyItem(const CurrencyShop& shop) {
    return std::ranges::any_of(shop.Rows, [&](const ShopItemEntity& item) { return shop.CanAfford(item); });
}

bool CanBuyAnyItem(const CurrencyShop& shop) {
    return std::ranges::any_of(
        shop.Rows, [&](const ShopItemEntity& item) { return shop.CanAfford(item) && shop.IsAvailable(item); });
}

bool CanClaimPassReward(const RewardTrack& pass) {
    return pass.FindLastClaimedStep() < pass.GetProgress().LastReachedStep;
}

bool CanClaimOrUnlockPassReward(const RewardTrack& pass) { return pass.HasUnclaimedReward(); }

bool IsComplete(const RewardTrack& pass) { return pass.GetProgress().GetFraction() >= 1; }

// The notification dot of an event. It is visible while at least one of the reasons in `Marks` applies, and red if the
// player can claim an earned reward. Example of a line in a screen template:
//
//     UINotiHalloweenPass   InEvent Event=Halloween EventDot Marks=PassReached
class EventDot : public UINoti, public NeedsEvent {
public:
    std::vector<EventMark> Marks;
    FIELDS_AFTER(UINoti, Marks)

    bool HasNoti() override {
        return std::ranges::any_of(Marks, [this](EventMark reason) { return IsReasonForDot(reason); });
    }
    void Redraw() override {
        content->GetComponent<Image>()->SetPicture(CanClaimEarnedReward() ? "Dot" : "Event/QuietDot");
        UINoti::Redraw();
    }

private:
    const EventSpec& GetSpec() const { return EventSpec::Get(Owner().FindComponentInParents<InEvent>()->Event); }

    // Whether the dot concerns missions or the pass, and the player can claim a reward there without a purchase.
    bool CanClaimEarnedReward() const {
        const bool concernsMissions = Contains(Marks, EventMark::Missions);
        const bool concernsPass = Contains(Marks, EventMark::PassReached) || Contains(Marks, EventMark::PassClaimable);
        return (concernsMissions && IsReasonForDot(EventMark::Missions)) ||
               (concernsPass && CanClaimPassReward(*GetSpec().Track));
    }

    bool IsReasonForDot(EventMark reason) const {
        const EventSpec& event = GetSpec();
        switch (reason) {
            case EventMark::Tickets:
                return event.Window.IsActive() && event.Ticket.GetCount() > 0;
            case EventMark::Missions:
                return event.Window.IsActive() && event.Missions.HasUnclaimedReward();
            case EventMark::PassReached:
                return CanClaimOrUnlockPassReward(*event.Track);
            case EventMark::PassClaimable:
                return CanClaimPassReward(*event.Track);
            case EventMark::PassEnd:
                return IsComplete(*event.Track);
            case EventMark::Shop:
                return CanBuyAnyItem(*event.Shop);
            case EventMark::Affordable:
                return CanAffordAnyItem(*event.Shop);
            case EventMark::FirstPackage:
                return HasNeverClaimedFreePackage(event);
            case EventMark::PackageLeft:
                return CanClaimFreePackage(event);
        }
        return false;
    }
};
COMPONENT(EventDot, UINoti);
}  // namespace
