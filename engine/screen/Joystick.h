#pragma once
#include "engine/screen/Touch.h"
#include "engine/world/Object.h"

// A joystick that appears where a finger touches its box. The keys W, A, S, D and the arrow keys steer as well.
//
//     joystick       Joystick fill
//       background   pic=Stick/ring hidden
//         handle     pic=Stick/knob
class Joystick : public Component, public Touchable {
public:
    Object *background = nullptr, *handle = nullptr;  // shown under the finger; both are optional
    float Radius = 110;                               // pixels from the center to full speed
    FIELDS(background, handle, Radius)

    bool IsHeld() const { return held; }
    // Returns the steering direction. X points to the right, and Y points up. The length is the speed, from 0 to 1.
    Vec Direction() const;

    void OnFingerDown(const Finger&) override;
    void OnFingerMove(const Finger&) override;
    void OnFingerUp(const Finger&, bool isTap) override;
    bool AcceptsTouchImmediately() const override { return true; }
    bool ReactsToHold() const override { return true; }

protected:
    void OnDisable() override { Release(); }

private:
    void Release();
    Vec direction;
    bool held = false;
};
