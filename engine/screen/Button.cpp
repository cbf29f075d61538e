#include "engine/screen/Button.h"

#include "engine/sound/Sound.h"

COMPONENT(Button);
static const bool allowsStyles = SetStyleAccess<Button>(ComponentType::StyleAccess::AddsComponent);

void Button::ClickIfEnabled() {
    if (IsActive() && Interactable) Click();
}

void Button::OnFingerDown(const Finger&) {
    if (!Interactable) return;
    pressed = true;
    wasHeld = false;
    AnimateScale(Sinks);
    if (Hold) Run(holdRoutine, WaitForHold());
    Down();
}

void Button::OnFingerUp(const Finger&, bool isTap) {
    constexpr float releasedScale = 1;
    const Callback<>& onReleased = Up;
    if (!pressed) return;
    pressed = false;
    holdRoutine.Kill();
    AnimateScale(releasedScale);
    onReleased();
    const bool isClick = isTap && !wasHeld;
    if (isClick) {
        PlayClickSound();
        ClickIfEnabled();
    }
}

void Button::PlayClickSound() const {
    const bool isSilent = Sound.empty();
    if (!isSilent) ::Sound::Play(Sound);
}

void Button::OnDisable() {
    pressed = false;
    scaleAnimation.Stop();
    Owner().Scale = normalScale;
}

void Button::AnimateScale(float scale) {
    scaleAnimation.Stop();
    scaleAnimation = ScaleTo(Owner(), normalScale * scale, {.Seconds = .1f, .RealTime = true});
}

Routine Button::WaitForHold() {
    co_await Seconds(HoldTime);
    wasHeld = true;
    Hold();
}
