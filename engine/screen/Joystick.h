#pragma once
#include <optional>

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

    bool IsHeld() const { return isHeld; }
    // Returns the steering direction. X points to the right, and Y points up. The length is the speed, from 0 to 1.
    // A finger that rests near the center does not steer, because nobody can hold a finger completely still. A finger
    // that only crosses the center keeps the last direction until it has reached the other side.
    Vec Direction() const;
    // Whether the player uses the joystick or the keys on purpose. Returns false for a short tap, because it can be the
    // second half of a double tap on a button that has just disappeared.
    bool IsInUse() const;

    void OnFingerDown(const Finger&) override;
    void OnFingerMove(const Finger&) override;
    void OnFingerUp(const Finger&, bool isTap) override;
    bool AcceptsTouchImmediately() const override { return true; }
    bool ReactsToHold() const override { return true; }
    bool IsHeldFirmly() const override;

protected:
    void OnDisable() override { Release(); }

private:
    bool IsFingerSteering() const;
    void StartTouch(const Finger& finger);
    void FollowFinger(Point fingerPosition);
    void DragCenterTo(Point fingerPosition);
    void UpdateSteering();
    void Release();

    bool isHeld = false;  // whether a finger holds the joystick
    // Real time at which the finger stops steering, unless it moves away from the center before.
    double steeringEnd = 0;
    // The last touch of the joystick. It continues if the joystick was only hidden for a while.
    int touchNumber = 0;
    Point center;  // in pixels of the reference screen
    // The following members have a meaning only while a finger holds the joystick.
    double tapEnd = 0;  // real time from which on the touch is too long for a tap
    Vec offset;         // from the center to the finger, in pixels; Y points up
    Vec direction;      // last direction in which the finger steered
};
