// A joystick on the touch screen. Its direction depends on whether the finger rests, steers, or only crosses the
// center; see GetState().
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
    const auto isDown = [](Key a, Key b) { return float(Input::IsKeyDown(a) || Input::IsKeyDown(b)); };
    const Vec keys{isDown(Key::D, Key::Right) - isDown(Key::A, Key::Left),
                   isDown(Key::W, Key::Up) - isDown(Key::S, Key::Down)};
    return Direction(keys);  // diagonal steps are not faster
}
}  // namespace

// The state also changes with time, so it is not stored.
Joystick::State Joystick::GetState() const {
    if (!held) return State::Released;
    const bool hasSteered = direction != Vec{};
    const bool isResting = !hasSteered || (restTime && Time::RealTimeNow() >= *restTime);
    if (isResting) return State::Resting;
    return restTime ? State::Crossing : State::Steering;
}

Vec Joystick::Direction() const {
    const State state = GetState();
    if (state == State::Steering || state == State::Crossing) return direction;
    return IsActive() ? GetKeyDirection() : Vec{};
}

bool Joystick::IsInUse() const {
    if (!held) return Direction() != Vec{};
    return offset.Length() > MaxTapMovement || Time::RealTimeNow() >= holdTime;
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
    holdTime = Time::RealTimeNow() + MaxTapDuration;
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
    if (wasResting) direction = {};
    const bool isNearCenter = offset.Length() < (wasResting ? StartDistance : StopDistance);
    if (!isNearCenter) {
        direction = offset / Radius;
        restTime.reset();
    } else if (!restTime) {
        restTime = Time::RealTimeNow() + RestDuration;
    }
}

void Joystick::OnFingerUp(const Finger&, bool) { Release(); }

bool Joystick::IsHeldFirmly() const { return offset.Length() > FirmDistance; }

void Joystick::Release() {
    held = false;
    offset = direction = {};
    restTime.reset();
    if (handle) handle->Position = {};
    if (!background) return;
    background->SetActive(false);
    // The layout places a box until something else changes the position of the box. Without this reset, a second touch
    // at the same point would not change the position, and the layout would move the background away from the finger.
    background->Position = {};
}
