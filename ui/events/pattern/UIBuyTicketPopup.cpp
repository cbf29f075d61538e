#include "ui/events/pattern/EventPart.h"
#include "ui/menu/UITopUp.h"

namespace {
// Where an event's tickets can be had at once. It closes when they are no longer good for anything.
class UIBuyTicketPopup : public UITopUp {
    const EventSpec& Spec() const { return EventSpec::Of(Get<InEvent>()->Event); }

    void OnWake() override {
        offer = &*Spec().MoreTickets;
        picture = Spec().Ticket.Icon;
    }

    void Update() override {
        if (IsActive && !AreTicketsGood()) Hide();
    }

    bool AreTicketsGood() const {
        const EventWindow& window = Spec().Window;
        return Spec().Run.NeedsWindow ? window.IsOn() : window.IsInSeason();
    }
};
COMPONENT(UIBuyTicketPopup, UITopUp)
}  // namespace
