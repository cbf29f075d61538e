#include "engine/screen/Joystick.h"

#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"

COMPONENT(Joystick);

namespace {
// Distances in pixels between the finger and the center. The difference prevents that the hero starts and stops
// repeatedly when the finger trembles.
constexpr float StartDistance = 14, StopDistance = 8;
constexpr float FirmDistance = 40;  // from here on, another finger cannot take the joystick over
}  // namespace

Vec Joystick::Direction() const {
    if (held && direction != Vec{}) return direction;
    if (!IsActive()) return {};
    auto isDown = [](Key a, Key b) { return float(Input::IsKeyDown(a) || Input::IsKeyDown(b)); };
    return ::Direction(
        {isDown(Key::D, Key::Right) - isDown(Key::A, Key::Left), isDown(Key::W, Key::Up) - isDown(Key::S, Key::Down)});
}

void Joystick::OnFingerDown(const Finger& finger) {
    held = true;
    center = finger.Start;
    if (background) background->SetActive(true);
    OnFingerMove(finger);
}

void Joystick::OnFingerMove(const Finger& finger) {
    if (!IsActive()) return;
    const bool wasReenabledDuringTouch = !held;
    if (wasReenabledDuringTouch) {
        OnFingerDown(finger);
        return;
    }
    DragCenterTo(finger.Position);
    const Vec offset = finger.Position - center;
    const bool wasSteering = direction != Vec{};
    const bool isSteering = offset.Length() >= (wasSteering ? StopDistance : StartDistance);
    direction = isSteering ? Vec{offset.X, -offset.Y} / Radius : Vec{};
    if (handle) handle->Position = Point() + Vec{offset.X, -offset.Y};
}

// Moves the center towards the finger until their distance is at most `Radius`.
void Joystick::DragCenterTo(Point fingerPosition) {
    const Vec offset = fingerPosition - center;
    const float distance = offset.Length();
    if (distance > Radius) center = fingerPosition - offset * (Radius / distance);
    if (background) background->SetWorldPosition(Screen::ToWorld(center));
}

void Joystick::OnFingerUp(const Finger&, bool) { Release(); }

bool Joystick::IsHeldFirmly() const { return direction.Length() * Radius > FirmDistance; }

void Joystick::Release() {
    held = false;
    direction = {};
    if (handle) handle->Position = {};
    if (!background) return;
    background->SetActive(false);
    // The layout places a box until something else changes the position of the box. Without this reset, a second touch
    // at the same point would not change the position, and the layout would move the background away from the finger.
    background->Position = {};
}
