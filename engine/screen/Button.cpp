#include "engine/screen/Button.h"

#include "engine/sound/Sound.h"

COMPONENT(Button)
static const bool isOpen = AllowStyles<Button>(ComponentType::StyleAccess::AddsComponent);

void Button::Press() {
    if (IsActive() && Interactable) Click();
}

void Button::OnDown(const Finger&) {
    if (!Interactable) return;
    pressed = true;
    held = false;
    AnimateScale(Sinks);
    if (Hold) Run(holding, WaitForHold());
    Down();
}

void Button::OnUp(const Finger&, bool isTap) {
    if (!std::exchange(pressed, false)) return;
    holding.Kill();
    AnimateScale(1);
    Up();
    if (!isTap || held) return;
    if (!Sound.empty()) ::Sound::Play(Sound);
    Press();
}

void Button::OnDisable() {
    pressed = false;
    sinking.Stop();
    Owner().Scale = normal;
}

void Button::AnimateScale(float scale) {
    sinking.Stop();
    sinking = ScaleTo(Owner(), normal * scale, {.Seconds = .1f, .RealTime = true});
}

Routine Button::WaitForHold() {
    co_await Seconds(HoldTime);
    held = true;
    Hold();
}
