#include "engine/screen/Image.h"
#include "panels/UINoti.h"
#include "ui/events/pattern/EventPart.h"

ENUM(EventMark,
     Tickets,       // one is held
     Missions,      // a reward is due
     Pass,          // a step is reached and not wholly claimed
     PassDue,       // a reward of such a step can be claimed, without paying for the pass
     PassEnd,       // its last step is reached, claimed or not
     Shop,          // something can be bought
     Affordable,    // something could be paid, even if it is sold out
     FirstPackage,  // the free one was not taken
     PackageLeft)   // it can be taken once more

namespace {
// The dot of an event: lit while one of its marks holds. It is red only for a reward that he has earned.
//
//     UINotiHalloweenPass   InEvent Event=Halloween EventDot Marks=Pass
class EventDot : public UINoti, public NeedsEvent {
public:
    std::vector<EventMark> Marks;
    FIELDS_AFTER(UINoti, Marks)

    bool HasNoti() override {
        return std::ranges::any_of(Marks, [this](EventMark mark) { return Holds(mark); });
    }
    void Redraw() override {
        auto isEarned = [this](EventMark mark) {
            if (mark == EventMark::Pass) mark = EventMark::PassDue;  // what waits for buyers of the pass is an offer
            return (mark == EventMark::Missions || mark == EventMark::PassDue) && Holds(mark);
        };
        content->Get<Image>()->SetPicture(std::ranges::any_of(Marks, isEarned) ? "Dot" : "Event/QuietDot");
        UINoti::Redraw();
    }

private:
    bool Holds(EventMark mark) const {
        const EventSpec& event = EventSpec::Get(Owner().FindInParents<InEvent>()->Event);
        const PackageEntity& first = *event.Packages.GetRows().begin();
        auto canAfford = [&](const ShopItemEntity& item) { return event.Shop->CanAfford(item); };
        auto canBuy = [&](const ShopItemEntity& item) { return canAfford(item) && event.Shop->IsAvailable(item); };
        switch (mark) {
            case EventMark::Tickets:
                return event.Window.IsActive() && event.Ticket.GetCount() > 0;
            case EventMark::Missions:
                return event.Window.IsActive() && event.Missions.HasReward();
            case EventMark::Pass:
                return event.Track->HasReward();
            case EventMark::PassDue:
                return event.Track->FindLastClaimedStep() < event.Track->GetProgress().LastReachedStep;
            case EventMark::PassEnd:
                return event.Track->GetProgress().GetFraction() >= 1;
            case EventMark::Shop:
                return std::ranges::any_of(event.Shop->Rows, canBuy);
            case EventMark::Affordable:
                return std::ranges::any_of(event.Shop->Rows, canAfford);
            case EventMark::FirstPackage:
                return event.Packages.GetTakenCount(first.Id) == 0;
            case EventMark::PackageLeft:
                return event.Packages.GetRemaining(first) > 0;
        }
        return false;
    }
};
COMPONENT(EventDot, UINoti)
}  // namespace
