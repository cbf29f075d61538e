#include "ui/events/pattern/LuckPanel.h"

#include "engine/sound/Sound.h"
#include "panels/dialogs/Tell.h"

COMPONENT(LuckPanel, EventPanel)

bool LuckPanel::HoldsEnd() const { return Busy || (IsActive() && spendsLeftovers && Spec().Ticket.Count() > 0); }

void LuckPanel::Show() {
    if (!Spec().Window.IsOn()) return Tell("End_Event");
    EventPanel::Show();
    Sound::PlayMusic("");
}

void LuckPanel::Hide() {
    EventPanel::Hide();
    if (!IsActive()) Sound::PlayMusic("Menu");
}
