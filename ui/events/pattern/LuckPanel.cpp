/*
 * Checks the event window before opening an EventPanel and changes the music with it.
 */
#include "ui/events/pattern/LuckPanel.h"

#include "engine/sound/Sound.h"
#include "panels/dialogs/ShowToast.h"

COMPONENT(LuckPanel, EventPanel);

bool LuckPanel::ShouldPostponeEventPeriodEnd() const {
    return Busy || (IsActive() && spendsLeftovers && GetSpec().Ticket.GetCount() > 0);
}

void LuckPanel::Show() {
    if (GetSpec().Window.IsActive()) {
        EventPanel::Show();
        Sound::PlayMusic("");
    } else {
        ShowToast("End_Event");
    }
}

void LuckPanel::Hide() {
    EventPanel::Hide();
    // EventPanel::Hide() keeps the panel open while Busy is set, and the menu's music must not
    // start then.
    if (!IsActive()) Sound::PlayMusic("Menu");
}
