/*
 * Turns finger events into presses, holds and clicks. OnFingerDown starts a press and, if Hold is
 * set, a timer. OnFingerUp ends the press and clicks only after a tap that did not become a long
 * press.
 */
#include "engine/screen/Button.h"

#include "engine/sound/Sound.h"

COMPONENT(Button);
STYLE_ACCESS(Button, AddsComponent);

void Button::ClickIfEnabled() {
    if (IsActive() && Interactable) Click();
}

void Button::OnFingerDown(const Finger&) {
    if (!Interactable) return;
    pressed = true;
    wasLongPress = false;
    AnimateScale(Sinks);
    if (Hold) Run(holdRoutine, WaitForHold());
    Down();
}

void Button::OnFingerUp(const Finger&, bool isTap) {
    // No press is open if the button was not interactable on finger down or was disabled since.
    if (!pressed) return;
    EndPress();
    const bool isClick = isTap && !wasLongPress;
    if (isClick) {
        PlayClickSound();
        ClickIfEnabled();
    }
}

void Button::EndPress() {
    pressed = false;
    holdRoutine.Kill();
    AnimateScale(1);
    Up();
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
    // Based on normalScale, not the current scale, so quick presses don't add up.
    scaleAnimation = ScaleTo(Owner(), normalScale * scale, {.Seconds = .1f, .RealTime = true});
}

Routine Button::WaitForHold() {
    co_await Seconds(HoldTime);
    wasLongPress = true;
    Hold();
}
