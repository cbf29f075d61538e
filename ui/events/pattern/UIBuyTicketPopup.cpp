#include "ui/events/pattern/EventPart.h"
#include "ui/menu/UITopUp.h"

namespace {
// A pop-up that sells tickets for an event.
class UIBuyTicketPopup : public UITopUp, public NeedsEvent {
    void OnWake() override {
        UITopUp::OnWake();
        const EventSpec& event = EventSpec::Get(Get<InEvent>()->Event);
        offer = &*event.MoreTickets;
        picture = event.Ticket.Icon;
    }
};
COMPONENT(UIBuyTicketPopup, UITopUp)
}  // namespace
