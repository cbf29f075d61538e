#include "ui/events/pattern/LuckPanel.h"

#include "engine/sound/Sound.h"
#include "panels/dialogs/Tell.h"

COMPONENT(LuckPanel, EventPanel)

void LuckPanel::Show() {
    if (!Spec().Window.IsOn()) return Tell("End_Event");
    EventPanel::Show();
    Sound::PlayMusic("");
}

void LuckPanel::Hide() {
    EventPanel::Hide();
    if (!IsActive) Sound::PlayMusic("Menu");
}
