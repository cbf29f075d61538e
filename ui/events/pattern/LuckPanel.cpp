#include "ui/events/pattern/LuckPanel.h"

#include "engine/sound/Sound.h"
#include "panels/dialogs/ShowToast.h"

COMPONENT(LuckPanel, EventPanel)

bool LuckPanel::ShouldDelayPeriodEnd() const {
    return Busy || (IsActive() && spendsLeftovers && GetSpec().Ticket.GetCount() > 0);
}

void LuckPanel::Show() {
    if (!GetSpec().Window.IsActive()) return ShowToast("End_Event");
    EventPanel::Show();
    Sound::PlayMusic("");
}

void LuckPanel::Hide() {
    EventPanel::Hide();
    if (!IsActive()) Sound::PlayMusic("Menu");
}
