// A joystick on the touch screen. For example, a player turns from right to left:
//
//   1. Steering: the finger is right of the center, and the hero walks to the right.
//   2. Crossing: the finger passes the center. The hero continues to the right, so that the turn has no pause.
//   3. Steering: the finger is left of the center, and the hero walks to the left.
//
// If the finger stays near the center for a moment instead, it is Resting, and the hero stops.
#include "engine/screen/Joystick.h"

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
    return ::Direction({float(x), float(y)});  // has the length 1, so diagonal steps are not faster
}
}  // namespace

// A crossing also ends if the finger does not move, so the state alone does not tell whether the finger steers.
bool Joystick::IsSteering() const {
    return state == State::Steering || (state == State::Crossing && Time::RealTimeNow() < crossingEnd);
}

Vec Joystick::Direction() const {
    if (IsSteering()) return direction;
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
    const bool isNewTouch = finger.Position == finger.Start;
    const bool continuesEarlierTouch = !isNewTouch && finger.Start == touchStart;
    if (!continuesEarlierTouch) center = finger.Start;
    state = State::Resting;
    touchStart = finger.Start;
    tapEnd = Time::RealTimeNow() + MaxTapDuration;
    if (background) background->SetActive(true);
}

void Joystick::FollowFinger(Point fingerPosition) {
    DragCenterTo(fingerPosition);
    offset = {fingerPosition.X - center.X, center.Y - fingerPosition.Y};
    UpdateState();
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
void Joystick::UpdateState() {
    const bool wasSteering = IsSteering();
    const bool isNearCenter = offset.Length() < (wasSteering ? StopDistance : StartDistance);
    if (!isNearCenter) {
        state = State::Steering;
        direction = offset / Radius;
    } else if (!wasSteering) {
        state = State::Resting;
    } else if (state == State::Steering) {
        state = State::Crossing;
        crossingEnd = Time::RealTimeNow() + RestDuration;
    }
}

void Joystick::OnFingerUp(const Finger&, bool) { Release(); }

bool Joystick::IsHeldFirmly() const { return offset.Length() > FirmDistance; }

void Joystick::Release() {
    state = State::Released;
    offset = {};
    if (handle) handle->Position = {};
    if (!background) return;
    background->SetActive(false);
    // The layout places a box until something else changes the position of the box. Without this reset, a second touch
    // at the same point would not change the position, and the layout would move the background away from the finger.
    background->Position = {};
}
