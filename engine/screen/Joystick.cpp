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

// The state is not stored, because a crossing also ends if the finger does not move.
Joystick::State Joystick::GetState() const {
    if (!held) return State::Released;
    const bool hasSteered = direction != Vec{};
    if (!hasSteered) return State::Resting;
    if (!crossingEnd) return State::Steering;
    return Time::RealTimeNow() < *crossingEnd ? State::Crossing : State::Resting;
}

Vec Joystick::Direction() const {
    const State state = GetState();
    if (state == State::Steering || state == State::Crossing) return direction;
    return IsActive() ? GetKeyDirection() : Vec{};
}

bool Joystick::IsInUse() const {
    if (!held) return Direction() != Vec{};
    return offset.Length() > MaxTapMovement || Time::RealTimeNow() >= tapEnd;
}

void Joystick::OnFingerDown(const Finger& finger) {
    StartTouch(finger);
    FollowFinger(finger.Position);
}

void Joystick::OnFingerMove(const Finger& finger) {
    if (!IsActive()) return;
    const bool wasReenabledDuringTouch = !held;
    if (wasReenabledDuringTouch) StartTouch(finger);
    FollowFinger(finger.Position);
}

void Joystick::StartTouch(const Finger& finger) {
    // A dialog can hide the joystick while a finger steers. When it reappears under this finger, the center stays where
    // it was. So the hero continues in the same direction.
    const bool hasSteeredBefore = finger.Start == touchStart && finger.Position != finger.Start;
    if (!hasSteeredBefore) center = finger.Start;
    touchStart = finger.Start;
    held = true;
    tapEnd = Time::RealTimeNow() + MaxTapDuration;
    if (background) background->SetActive(true);
}

void Joystick::FollowFinger(Point fingerPosition) {
    DragCenterTo(fingerPosition);
    offset = {fingerPosition.X - center.X, center.Y - fingerPosition.Y};
    UpdateDirection();
    if (handle) handle->Position = Point() + offset;
}

// Moves the center towards the finger until their distance is at most `Radius`.
void Joystick::DragCenterTo(Point fingerPosition) {
    const Vec fromCenter = fingerPosition - center;
    const float distance = fromCenter.Length();
    if (distance > Radius) center = fingerPosition - fromCenter * (Radius / distance);
    if (background) background->SetWorldPosition(Screen::ToWorld(center));
}

void Joystick::UpdateDirection() {
    const bool wasResting = GetState() == State::Resting;
    if (wasResting) direction = {};  // so that the finger has to leave the center before it steers again
    const bool isNearCenter = offset.Length() < (wasResting ? StartDistance : StopDistance);
    if (!isNearCenter) {
        direction = offset / Radius;
        crossingEnd.reset();
    } else if (!crossingEnd) {
        crossingEnd = Time::RealTimeNow() + RestDuration;
    }
}

void Joystick::OnFingerUp(const Finger&, bool) { Release(); }

bool Joystick::IsHeldFirmly() const { return offset.Length() > FirmDistance; }

void Joystick::Release() {
    held = false;
    offset = direction = {};
    crossingEnd.reset();
    if (handle) handle->Position = {};
    if (!background) return;
    background->SetActive(false);
    // The layout places a box until something else changes the position of the box. Without this reset, a second touch
    // at the same point would not change the position, and the layout would move the background away from the finger.
    background->Position = {};
}
