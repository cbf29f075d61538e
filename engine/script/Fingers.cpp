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
void ScrollIntoViewIfInList(const Object& object) {
    constexpr float duration = .1f;  // seconds
    if (auto* list = object.FindComponentInParents<Scroll>()) list->ScrollIntoView(object, duration);
}

Joystick* FindActiveJoystick() {
    static Ref<Joystick> joystick;  // cached, because a search among hundreds of enemies is slow
    if (!joystick) joystick = World::Find<Joystick>();
    return joystick && joystick->IsActive() ? joystick.Get() : nullptr;
}

// Returns false if there is no joystick.
bool ReleaseJoystick() {
    Input::HandleFingerUp(Script::JoystickFinger);  // also necessary if the joystick is hidden
    return FindActiveJoystick() != nullptr;
}
}  // namespace

Script::TapPosition Script::FindTapPositionOrScroll(const std::string& objectName) {
    try {
        const VisibleBox target = GetBoxWithTappableCenter(GetUniqueVisibleBox(objectName));
        const std::string error = GetReasonTapWouldFail(target);
        if (error.empty()) return {.Position = target.GetCenter()};
        ScrollIntoViewIfInList(target.SourceBox->Owner());  // so that the next attempt can succeed
        return {.Error = error};
    } catch (const ScriptError& scriptError) {  // thrown if there is no such object, or more than one
        return {.Error = scriptError.Message};
    }
}

bool Script::PressObject(const std::string& objectName) {
    const std::optional<Point> position = FindTapPositionOrScroll(objectName).Position;
    if (!position) return false;
    Input::HandleFingerDown(TapFinger, *position);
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

bool Script::MoveJoystick(Vec direction) {
    const bool isRelease = direction == Vec{};
    if (isRelease) return ReleaseJoystick();
    Joystick* joystick = FindActiveJoystick();
    if (!joystick) return false;
    constexpr float thumbX = .5f, thumbY = .8f;  // fractions of the screen size
    const Point touchStart{Screen::Size().X * thumbX, Screen::Size().Y * thumbY};
    const Vec directionOnScreen{direction.X, -direction.Y};
    if (!joystick->IsHeld()) Input::HandleFingerDown(JoystickFinger, touchStart);
    Input::HandleFingerMove(JoystickFinger, touchStart + directionOnScreen * joystick->Radius);
    return true;
}

void Script::PressBackKey() {
    Input::HandleKeyDown(Key::Escape);
    SimulateGame(Time::Step);
    Input::HandleKeyUp(Key::Escape);
}
