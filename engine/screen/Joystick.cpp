#include "engine/screen/Joystick.h"

#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"

COMPONENT(Joystick);

Vec Joystick::Direction() const {
    if (held && direction != Vec{}) return direction;
    if (!IsActive()) return {};
    auto isDown = [](Key a, Key b) { return float(Input::IsKeyDown(a) || Input::IsKeyDown(b)); };
    return ::Direction(
        {isDown(Key::D, Key::Right) - isDown(Key::A, Key::Left), isDown(Key::W, Key::Up) - isDown(Key::S, Key::Down)});
}

void Joystick::OnFingerDown(const Finger& finger) {
    held = true;
    if (background) {
        background->SetActive(true);
        background->SetWorldPosition(Screen::ToWorld(finger.Start));
    }
    OnFingerMove(finger);
}

void Joystick::OnFingerMove(const Finger& finger) {
    if (!IsActive()) return;
    const bool wasReenabledDuringTouch = !held;
    if (wasReenabledDuringTouch) {
        OnFingerDown(finger);
        return;
    }
    const Vec movement{finger.GetMovement().X, -finger.GetMovement().Y};
    direction = movement / std::max(Radius, movement.Length());
    if (handle) handle->Position = Point() + direction * Radius;
}

void Joystick::OnFingerUp(const Finger&, bool) { Release(); }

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
