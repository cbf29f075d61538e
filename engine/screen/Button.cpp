#include "engine/screen/Button.h"

#include "engine/sound/Sound.h"

COMPONENT(Button)
static const bool isOpen = OpenToStyles<Button>(ComponentType::Open::Makes);

void Button::Press() {
    if (IsLive() && Interactable) Click();
}

void Button::OnDown(const Finger&) {
    if (!Interactable) return;
    pressed = true;
    held = false;
    Sink(Sinks);
    if (Hold) Run(holding, WaitForHold());
    Down();
}

void Button::OnUp(const Finger&, bool here) {
    if (!std::exchange(pressed, false)) return;
    holding.Kill();
    Sink(1);
    Up();
    if (!here || held) return;
    if (!Sound.empty()) ::Sound::Play(Sound);
    Press();
}

void Button::OnDisable() {
    pressed = false;
    sinking.Stop();
    Owner().Scale = normal;
}

void Button::Sink(float to) {
    sinking.Stop();
    sinking = ScaleTo(Owner(), normal * to, {.Seconds = .1f, .RealTime = true});
}

Routine Button::WaitForHold() {
    co_await Seconds(HoldTime);
    held = true;
    Hold();
}
