#include "engine/screen/Joystick.h"

#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"

COMPONENT(Joystick)

Vec Joystick::Direction() const {
    if (held && pulled != Vec{}) return pulled;
    if (!IsActive()) return {};
    auto pressed = [](Key a, Key b) { return float(Input::IsDown(a) || Input::IsDown(b)); };
    return ::Direction({pressed(Key::D, Key::Right) - pressed(Key::A, Key::Left),
                        pressed(Key::W, Key::Up) - pressed(Key::S, Key::Down)});
}

void Joystick::OnDown(const Finger& finger) {
    held = true;
    if (background) {
        background->SetActive(true);
        background->SetWorldPosition(Screen::ToWorld(finger.Start));
    }
    OnMove(finger);
}

void Joystick::OnMove(const Finger& finger) {
    if (!IsActive()) return;
    if (!held) return OnDown(finger);  // it was switched off and on under the finger
    Vec way{finger.GetMovement().X, -finger.GetMovement().Y};
    pulled = way / std::max(Radius, way.Length());
    if (handle) handle->Position = Point() + pulled * Radius;
}

void Joystick::OnUp(const Finger&, bool) { Release(); }

void Joystick::Release() {
    held = false;
    pulled = {};
    if (handle) handle->Position = {};
    if (!background) return;
    background->SetActive(false);
    background->Position = {};  // the next finger moves it, be it to the same place
}
