#pragma once
#include "engine/screen/Touch.h"
#include "engine/world/Object.h"

// Steers with a finger that goes down anywhere on its box; its place is the middle of the stick. W, A, S, D and the
// arrows steer too.
//
//     joystick       Joystick fill
//       background   pic=Stick/ring hidden
//         handle     pic=Stick/knob
class Joystick : public Component, public Touchable {
public:
    Object *background = nullptr, *handle = nullptr;  // the stick comes up under the finger
    float Radius = 110;                               // in pixels, from the middle to full speed
    FIELDS(background, handle, Radius)

    bool IsHeld() const { return held; }
    // To the right and up, at most one unit long.
    Vec Direction() const;

    void OnDown(const Finger&) override;
    void OnMove(const Finger&) override;
    void OnUp(const Finger&, bool isTap) override;
    bool AcceptsTouchBeforeSeen() const override { return true; }
    bool ReactsToHold() const override { return true; }

protected:
    void OnDisable() override { Release(); }

private:
    void Release();
    Vec pulled;
    bool held = false;
};
