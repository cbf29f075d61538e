/*
 * Fills the top-up pop-up with the ticket offer and ticket icon of the event that its InEvent
 * component names.
 */
#include "ui/events/pattern/EventPart.h"
#include "ui/menu/UITopUp.h"

namespace {
class UIBuyTicketPopup : public UITopUp, public NeedsEvent {
    void OnWake() override {
        UITopUp::OnWake();
        const EventSpec& event = EventSpec::Get(GetComponent<InEvent>()->Event);
        offer = &*event.TicketTopUp;
        picture = event.Ticket.Icon;
    }
};
COMPONENT(UIBuyTicketPopup, UITopUp);
}  // namespace
