// Simulates the fingers of a player, for test script commands. All taps and swipes use the same finger. A second one
// holds the joystick, so that a script can tap while the hero walks.
#include "engine/base/Time.h"
#include "engine/screen/Input.h"
#include "engine/screen/Joystick.h"
#include "engine/screen/Scroll.h"
#include "engine/script/Hands.h"
#include "engine/script/Names.h"
#include "engine/world/World.h"

namespace {
// Returns nullptr if there is no joystick, or if it is hidden.
Joystick* FindActiveJoystick() {
    static Ref<Joystick> joystick;  // kept, because a search among hundreds of enemies is slow
    if (!joystick) joystick = World::Find<Joystick>();
    return joystick && joystick->IsActive() ? joystick.Get() : nullptr;
}

void Steer(const Joystick& joystick, Vec direction) {
    constexpr float thumbX = .5f, thumbY = .8f;  // fractions of the screen size
    const Point touchStart{Screen::Size().X * thumbX, Screen::Size().Y * thumbY};
    const Vec directionOnScreen{direction.X, -direction.Y};
    if (!joystick.IsHeld()) Input::HandleFingerDown(Script::JoystickFinger, touchStart);
    Input::HandleFingerMove(Script::JoystickFinger, touchStart + directionOnScreen * joystick.Radius);
}
}  // namespace

Script::TapTarget Script::FindTapTarget(const std::string& objectName) {
    try {
        const VisibleBox box = GetBoxWithTappableCenter(GetUniqueVisibleBox(objectName));
        TapTarget target{.Error = GetReasonTapWouldFail(box), .Control = &box.SourceBox->Owner()};
        if (target.Error.empty()) target.Position = box.GetCenter();
        return target;
    } catch (const ScriptError& notFound) {
        return {.Error = notFound.Message};
    }
}

void Script::ScrollIntoView(const Object& object) {
    constexpr float duration = .1f;  // seconds
    if (auto* list = object.FindComponentInParents<Scroll>()) list->ScrollIntoView(object, duration);
}

// Unlike Tap(), this function does not simulate the game, so the finger leaves the screen at the same moment. If the
// object is outside of the view, scrolls to it and returns false. The caller can then try again in the next step.
bool Script::PressObject(const std::string& objectName) {
    const TapTarget target = FindTapTarget(objectName);
    if (!target.Position) {
        if (target.Control) ScrollIntoView(*target.Control);
        return false;
    }
    Input::HandleFingerDown(TapFinger, *target.Position);
    Input::HandleFingerUp(TapFinger);
    return true;
}

void Script::Tap(Point position, double duration) {
    constexpr Vec noMovement{0, 0};
    Swipe(position, noMovement, duration);
}

void Script::Swipe(Point start, Vec movement, double duration) {
    Input::HandleFingerDown(TapFinger, start);
    const int stepCount = std::max(1, int(duration * Time::StepsPerSecond));
    const bool isMoving = movement != Vec{};
    for (int step = 1; step <= stepCount; step++) {
        SimulateGame(Time::Step);
        const float progress = float(step) / float(stepCount);
        if (isMoving) Input::HandleFingerMove(TapFinger, start + movement * progress);
    }
    Input::HandleFingerUp(TapFinger);
    SimulateGame(Time::Step);
}

void Script::TapRepeatedly(const std::vector<Point>& positions, double duration, double interval) {
    size_t tapCount = 0;
    for (double elapsed = 0; elapsed < duration; elapsed += interval) {
        Tap(positions[tapCount % positions.size()]);
        tapCount++;
        const double tapTime = TapDuration + Time::Step;  // Tap() also simulates the step after the finger was lifted
        SimulateGame(std::max(0., interval - tapTime));
    }
}

// Returns whether there is a joystick, also if the finger only releases it.
bool Script::MoveJoystick(Vec direction) {
    const bool isRelease = direction == Vec{};
    if (isRelease) {
        Input::HandleFingerUp(JoystickFinger);  // also if the joystick is hidden
        return FindActiveJoystick() != nullptr;
    }
    const Joystick* joystick = FindActiveJoystick();
    if (joystick) Steer(*joystick, direction);
    return joystick != nullptr;
}

void Script::PressBackKey() {
    Input::HandleKeyDown(Key::Escape);
    SimulateGame(Time::Step);
    Input::HandleKeyUp(Key::Escape);
}
