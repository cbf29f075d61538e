#include "engine/screen/Image.h"
#include "panels/UINoti.h"
#include "ui/events/pattern/EventPart.h"

ENUM(EventMark,
     Tickets,       // the event is active and the player has a ticket
     Missions,      // a mission reward can be claimed
     Pass,          // a reached step of the pass has unclaimed rewards
     PassDue,       // a reward of the pass can be claimed without another purchase
     PassEnd,       // the last step of the pass is reached
     Shop,          // the player can buy an item
     Affordable,    // the player can afford an item, even if it is sold out
     FirstPackage,  // the free package has not been claimed yet
     PackageLeft)   // the free package can be claimed

namespace {
const PackageEntity& GetFreePackage(const EventSpec& event) { return *event.Packages.GetPackages().begin(); }

bool HasAffordableItem(const CurrencyShop& shop) {
    return std::ranges::any_of(shop.Rows, [&](const ShopItemEntity& item) { return shop.CanAfford(item); });
}

bool HasItemToBuy(const CurrencyShop& shop) {
    return std::ranges::any_of(
        shop.Rows, [&](const ShopItemEntity& item) { return shop.CanAfford(item) && shop.IsAvailable(item); });
}

// The notification dot of an event. It is visible while at least one of its `Marks` applies, and red if the player can
// claim an earned reward. Example of a line in a screen template:
//
//     UINotiHalloweenPass   InEvent Event=Halloween EventDot Marks=Pass
class EventDot : public UINoti, public NeedsEvent {
public:
    std::vector<EventMark> Marks;
    FIELDS_AFTER(UINoti, Marks)

    bool HasNoti() override {
        return std::ranges::any_of(Marks, [this](EventMark mark) { return Applies(mark); });
    }
    void Redraw() override {
        const bool hasEarnedReward =
            std::ranges::any_of(Marks, [this](EventMark mark) { return IsEarnedRewardDue(mark); });
        content->GetComponent<Image>()->SetPicture(hasEarnedReward ? "Dot" : "Event/QuietDot");
        UINoti::Redraw();
    }

private:
    // Whether the mark applies to a reward that the player has earned. Ignores premium rewards that the player would
    // have to buy.
    bool IsEarnedRewardDue(EventMark mark) const {
        switch (mark) {
            case EventMark::Missions:
                return Applies(EventMark::Missions);
            case EventMark::Pass:
            case EventMark::PassDue:
                return Applies(EventMark::PassDue);
            default:
                return false;
        }
    }
    bool Applies(EventMark mark) const {
        const EventSpec& event = EventSpec::Get(Owner().FindComponentInParents<InEvent>()->Event);
        switch (mark) {
            case EventMark::Tickets:
                return event.Window.IsActive() && event.Ticket.GetCount() > 0;
            case EventMark::Missions:
                return event.Window.IsActive() && event.Missions.HasUnclaimedReward();
            case EventMark::Pass:
                return event.Track->HasUnclaimedReward();
            case EventMark::PassDue:
                return event.Track->FindLastClaimedStep() < event.Track->GetProgress().LastReachedStep;
            case EventMark::PassEnd:
                return event.Track->GetProgress().GetFraction() >= 1;
            case EventMark::Shop:
                return HasItemToBuy(*event.Shop);
            case EventMark::Affordable:
                return HasAffordableItem(*event.Shop);
            case EventMark::FirstPackage:
                return event.Packages.GetTakenCount(GetFreePackage(event).Id) == 0;
            case EventMark::PackageLeft:
                return event.Packages.GetRemainingPurchases(GetFreePackage(event)) > 0;
        }
        return false;
    }
};
COMPONENT(EventDot, UINoti);
}  // namespace
