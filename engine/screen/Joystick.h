#pragma once
#include "engine/screen/Touch.h"
#include "engine/world/Object.h"

// A joystick that appears where a finger touches its box, and is dragged along by the finger. So the direction turns
// after the same short way back, no matter how far the finger has moved. The keys W, A, S, D and the arrow keys steer
// as well.
//
//     joystick       Joystick fill
//       background   pic=Stick/ring hidden
//         handle     pic=Stick/knob
class Joystick : public Component, public Touchable {
public:
    Object *background = nullptr, *handle = nullptr;  // shown under the finger; both are optional
    float Radius = 50;  // maximum distance in pixels between the finger and the center; also the distance to full speed
    FIELDS(background, handle, Radius)

    bool IsHeld() const { return held; }
    // Returns the steering direction. X points to the right, and Y points up. The length is the speed, from 0 to 1.
    // Near the center, a finger does not steer, because nobody can hold a finger completely still.
    Vec Direction() const;

    void OnFingerDown(const Finger&) override;
    void OnFingerMove(const Finger&) override;
    void OnFingerUp(const Finger&, bool isTap) override;
    bool AcceptsTouchImmediately() const override { return true; }
    bool ReactsToHold() const override { return true; }
    bool IsHeldFirmly() const override;

protected:
    void OnDisable() override { Release(); }

private:
    void DragCenterTo(Point fingerPosition);
    void Release();
    Point center;   // in pixels of the reference screen
    Vec direction;  // zero = the finger is too close to the center
    bool held = false;
};
