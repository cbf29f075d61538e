// A joystick on the touch screen. While a finger holds it, it is in one of three states:
//   - The finger is near the center and has not steered yet, or rests there. `direction` does not count.
//   - The finger steers: it is far enough from the center.
//   - The finger crosses the center. The last direction counts until `restTime`.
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
}  // namespace

Vec Joystick::Direction() const {
    if (held && direction != Vec{} && !IsFingerResting()) return direction;
    if (!IsActive()) return {};
    const auto isDown = [](Key a, Key b) { return float(Input::IsKeyDown(a) || Input::IsKeyDown(b)); };
    const Vec keys{isDown(Key::D, Key::Right) - isDown(Key::A, Key::Left),
                   isDown(Key::W, Key::Up) - isDown(Key::S, Key::Down)};
    return ::Direction(keys);  // the type, not this method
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
    // If the joystick reappears under a finger that has steered it before, the center stays where it is. So the hero
    // continues in the direction of the finger's last movement.
    const bool hasSteeredBefore = finger.Start == touchStart && finger.Position != finger.Start;
    if (!hasSteeredBefore) center = finger.Start;
    touchStart = finger.Start;
    held = true;
    holdTime = Time::RealTimeNow() + MaxTapDuration;
    if (background) background->SetActive(true);
    ShowRest(false);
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
    if (IsFingerResting()) direction = {};
    const bool wasSteering = direction != Vec{};
    const bool isNearCenter = offset.Length() < (wasSteering ? StopDistance : StartDistance);
    if (!isNearCenter) {
        direction = offset / Radius;
        restTime = Never;
    } else if (restTime == Never) {
        restTime = Time::RealTimeNow() + RestDuration;
    }
}

bool Joystick::IsFingerResting() const { return Time::RealTimeNow() >= restTime; }

void Joystick::OnFingerUp(const Finger&, bool) { Release(); }

bool Joystick::IsHeldFirmly() const { return offset.Length() > FirmDistance; }

void Joystick::Release() {
    held = false;
    offset = direction = {};
    restTime = Never;
    if (handle) handle->Position = {};
    ShowRest(true);
    if (!background) return;
    background->SetActive(false);
    // The layout places a box until something else changes the position of the box. Without this reset, a second touch
    // at the same point would not change the position, and the layout would move the background away from the finger.
    background->Position = {};
}

void Joystick::ShowRest(bool isVisible) {
    if (rest) rest->SetActive(isVisible);
}

void Joystick::Update() {
    const bool areKeysSteering = !held && Direction() != Vec{};
    if (areKeysSteering) ShowRest(false);
}
