#pragma once
#include "engine/screen/Touch.h"
#include "engine/world/Callback.h"
#include "engine/world/Tween.h"

// A button. It shrinks while it is pressed.
//
//     btnPlay   yellow "Play" click=Play
//     btnHeal   round pic=Icon/Heal click=Use hold=Explain
class Button : public Component, public Touchable {
public:
    Callback<> Click;      // called when the player releases the finger over the button
    Callback<> Down, Up;   // called when a press starts, and when it ends at any position
    Callback<> Hold;       // called after the button is held for HoldTime; `Click` is then skipped
    float HoldTime = .5f;  // duration in game seconds
    bool Interactable = true;
    float Sinks = .8f;            // scale while pressed
    std::string Sound = "click";  // sound of each click; empty = silent
    bool Takes = false;           // whether a click is irreversible, see Touchable::IsClickIrreversible()
    bool Free = false;            // whether an irreversible click costs nothing
    FIELDS(Click, Down, Up, Hold, HoldTime, Interactable, Sinks, Sound, Takes, Free)

    bool IsPressed() const { return pressed; }
    // Calls `Click`, unless the button is disabled.
    void ClickIfEnabled();

    void OnFingerDown(const Finger&) override;
    void OnFingerUp(const Finger&, bool isTap) override;
    bool IsClickIrreversible() const override { return Takes; }
    bool DoesClickSpendCurrency() const override { return Takes && !Free; }

protected:
    void OnWake() override { normalScale = Owner().Scale; }
    void OnDisable() override;

private:
    void EndPress();
    Routine WaitForHold();
    void AnimateScale(float scale);
    void PlayClickSound() const;

    Vec normalScale;  // scale while not pressed
    bool pressed = false;
    bool wasLongPress = false;  // whether the latest press has lasted for HoldTime
    RoutineHandle holdRoutine;
    Tween scaleAnimation;
};
