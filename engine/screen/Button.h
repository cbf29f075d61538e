#pragma once
#include "engine/screen/Touch.h"
#include "engine/world/Callback.h"
#include "engine/world/Tween.h"

// Something to press. It sinks under the finger and comes up again.
//
//     btnPlay   yellow "Play" click=Play
//     btnHeal   round pic=Icon/Heal click=Use hold=Explain
class Button : public Component, public Touchable {
public:
    Callback<> Click;      // pressed and let go
    Callback<> Down, Up;   // each press, and its end wherever the finger went
    Callback<> Hold;       // pressed for longer than HoldTime; there is no click then
    float HoldTime = .5f;  // game seconds
    bool Interactable = true;
    float Sinks = .8f;            // how big it is while pressed
    std::string Sound = "click";  // of a press; none if empty
    bool Takes = false;           // a price, a run, an answer: see Touchable
    bool Free = false;            // what it takes costs nothing
    FIELDS(Click, Down, Up, Hold, HoldTime, Interactable, Sinks, Sound, Takes, Free)

    bool IsPressed() const { return pressed; }
    // What a finger does, for code and tests; nothing if it can't be pressed.
    void Press();

    void OnDown(const Finger&) override;
    void OnUp(const Finger&, bool isTap) override;
    bool IsIrreversible() const override { return Takes; }
    bool HasPrice() const override { return Takes && !Free; }

protected:
    void OnWake() override { normal = Owner().Scale; }
    void OnDisable() override;

private:
    Routine WaitForHold();
    void AnimateScale(float scale);

    Vec normal;  // scale
    bool pressed = false, held = false;
    RoutineHandle holding;
    Tween sinking;
};
