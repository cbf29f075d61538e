// The notification dot of the Events tab. It is visible if the player has a ticket for an event that they can play now.
#include "panels/UINoti.h"
#include "ui/events/hub/EventModeItem.h"

namespace {
class UINotiEventModeIcon : public UINoti {
    bool HasNoti() override { return std::ranges::any_of(EventModeItem::GetAll(), HasUsableTicket); }

    static bool HasUsableTicket(const EventModeItem& event) {
        const bool isAnnouncedByTabIcon = event.Id == EventModeID::NewHero;  // the icon shows this event's medal
        if (!event.IsUnlock || isAnnouncedByTabIcon) return false;
        return event.GetSpec().Window.IsActive() && event.GetSpec().Ticket.GetCount() > 0;
    }
};
COMPONENT(UINotiEventModeIcon, UINoti);
}  // namespace
