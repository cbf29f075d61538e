// A joystick on the touch screen. A finger steers while it is away from the center, and for a moment after it has come
// near the center. So a player can turn from right to left without a pause:
//
//   1. The finger is right of the center, and the hero walks to the right.
//   2. The finger passes the center. The hero continues to the right.
//   3. The finger is left of the center, and the hero walks to the left.
//
// If the finger stays near the center instead, the hero stops after this moment.
#include "engine/screen/Joystick.h"

#include <limits>

#include "engine/base/Time.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"

COMPONENT(Joystick);

namespace {
// Distances in pixels between the finger and the center. The difference prevents that the hero starts and stops
// repeatedly when the finger trembles.
constexpr float StartDistance = 14, StopDistance = 8;
constexpr float FirmDistance = 40;   // from here on, another finger cannot take the joystick over
constexpr double RestDuration = .1;  // seconds near the center after which the finger no longer steers
constexpr float MaxTapMovement = 20;
constexpr double MaxTapDuration = .2;  // seconds

Vec GetKeyDirection() {
    const auto isDown = [](Key letter, Key arrow) { return Input::IsKeyDown(letter) || Input::IsKeyDown(arrow); };
    const int x = isDown(Key::D, Key::Right) - isDown(Key::A, Key::Left);
    const int y = isDown(Key::W, Key::Up) - isDown(Key::S, Key::Down);
    return Direction({float(x), float(y)});  // has the length 1, so diagonal steps are not faster
}
}  // namespace

bool Joystick::IsFingerSteering() const { return Time::RealTimeNow() < steeringEnd; }

Vec Joystick::Direction() const {
    if (IsFingerSteering()) return direction;
    return IsActive() ? GetKeyDirection() : Vec{};
}

bool Joystick::IsInUse() const {
    if (!IsHeld()) return Direction() != Vec{};
    return offset.Length() > MaxTapMovement || Time::RealTimeNow() >= tapEnd;
}

void Joystick::OnFingerDown(const Finger& finger) {
    StartTouch(finger);
    FollowFinger(finger.Position);
}

void Joystick::OnFingerMove(const Finger& finger) {
    if (!IsActive()) return;
    const bool wasReenabledDuringTouch = !IsHeld();
    if (wasReenabledDuringTouch) StartTouch(finger);
    FollowFinger(finger.Position);
}

void Joystick::StartTouch(const Finger& finger) {
    // A dialog can hide the joystick while a finger steers. When it reappears under this finger, the center stays where
    // it was. So the hero continues in the same direction.
    const bool continuesEarlierTouch = finger.TouchNumber == touchNumber;
    if (!continuesEarlierTouch) center = finger.Start;
    isHeld = true;
    steeringEnd = 0;
    touchNumber = finger.TouchNumber;
    tapEnd = Time::RealTimeNow() + MaxTapDuration;
    if (background) background->SetActive(true);
}

void Joystick::FollowFinger(Point fingerPosition) {
    DragCenterTo(fingerPosition);
    offset = {fingerPosition.X - center.X, center.Y - fingerPosition.Y};
    UpdateSteering();
    if (handle) handle->Position = Point() + offset;
}

// Moves the center towards the finger until their distance is at most `Radius`.
void Joystick::DragCenterTo(Point fingerPosition) {
    const Vec fromCenter = fingerPosition - center;
    const float distance = fromCenter.Length();
    if (distance > Radius) center = fingerPosition - fromCenter * (Radius / distance);
    if (background) background->SetWorldPosition(Screen::ToWorld(center));
}

// Decides whether the finger steers at its new position. A finger that already steers can come closer to the center.
void Joystick::UpdateSteering() {
    const bool isNearCenter = offset.Length() < (IsFingerSteering() ? StopDistance : StartDistance);
    if (isNearCenter) {
        steeringEnd = std::min(steeringEnd, Time::RealTimeNow() + RestDuration);  // keeps an earlier end
    } else {
        steeringEnd = std::numeric_limits<double>::infinity();
        direction = offset / Radius;
    }
}

void Joystick::OnFingerUp(const Finger&, bool) { Release(); }

bool Joystick::IsHeldFirmly() const { return offset.Length() > FirmDistance; }

void Joystick::Release() {
    isHeld = false;
    steeringEnd = 0;
    offset = {};
    if (handle) handle->Position = {};
    if (!background) return;
    background->SetActive(false);
    // The layout places a box until something else changes the position of the box. Without this reset, a second touch
    // at the same point would not change the position, and the layout would move the background away from the finger.
    background->Position = {};
}
