// Test script commands and conditions for touch and key input.
#include "engine/script/Hands.h"

#include "engine/base/Time.h"
#include "engine/screen/Input.h"
#include "engine/screen/Joystick.h"
#include "engine/screen/MouseWheel.h"
#include "engine/screen/Scroll.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "engine/world/World.h"

namespace {
// Finger IDs. Several fingers can touch the screen at the same time.
constexpr int TapFinger = 1, JoystickFinger = 2, HoldFinger = 3;
constexpr double TapDuration = .05;

void ScrollIntoViewIfInList(const Object& object) {
    constexpr float duration = .1f;  // seconds
    if (auto* list = object.FindComponentInParents<Scroll>()) list->ScrollIntoView(object, duration);
}

// The position at which a tap would work, or the reason why there is none.
struct TapPosition {
    std::optional<Point> Position;
    std::string Error;
};

// Returns the position at which a tap on the object with this name would work. If there is none, scrolls the list that
// contains the object, so that the next call can succeed.
TapPosition FindTapPositionOrScroll(const std::string& objectName) {
    try {
        const VisibleBox target = Script::GetBoxWithTappableCenter(Script::GetUniqueVisibleBox(objectName));
        const std::string error = Script::GetReasonTapWouldFail(target);
        if (error.empty()) return {.Position = target.GetCenter()};
        ScrollIntoViewIfInList(target.SourceBox->Owner());
        return {.Error = error};
    } catch (const ScriptError& scriptError) {
        return {.Error = scriptError.Message};
    }
}

// Waits until a tap on the object with this name would work and the object has stopped moving. Returns the position for
// the tap.
Point WaitForTapPosition(const std::string& objectName) {
    constexpr double timeout = 2;        // seconds
    constexpr float maxMovement = 1.5f;  // pixels per step
    std::optional<Point> previousPosition;
    const auto isReadyForTap = [&]() -> ScriptResult {
        const auto [position, tapError] = FindTapPositionOrScroll(objectName);
        if (!position) return {false, tapError};
        // Wait until the object has stopped, because a touch on a moving list would only stop the list.
        const bool isMoving = !previousPosition || Distance(*previousPosition, *position) > maxMovement;
        previousPosition = position;
        return {!isMoving, isMoving ? "it is still moving" : ""};
    };
    const auto [isReady, error] = Script::WaitUntil(isReadyForTap, timeout);
    if (!isReady) throw ScriptError{error};
    return *previousPosition;
}

void Tap(ScriptWords& words) {
    std::string name = words.ReadNextText();
    bool isAtOnce = Script::TryReadImmediateOption(words);
    Point position = isAtOnce ? Script::GetBoxWithTappableCenter(Script::GetUniqueVisibleBox(name)).GetCenter()
                              : WaitForTapPosition(name);
    Script::Swipe(position, {}, TapDuration);
}
const ScriptCommand tap(
    "tap NAME [at once]",
    "taps a control as soon as a player could react, within 2 s; at once: taps its position without any check", Tap);

void Hammer(ScriptWords& words) {
    std::vector<Point> positions{WaitForTapPosition(words.ReadNextText())};
    if (words.TrySkipWord("and")) positions.push_back(WaitForTapPosition(words.ReadNextText()));
    double duration = words.ReadNextNumber();
    Script::TapRepeatedly(positions, duration, words.ReadNextNumber());
}
const ScriptCommand hammer("hammer NAME [and NAME] SECONDS INTERVAL",
                           "taps the same position repeatedly, or two positions in turn, without any check", Hammer);

const ScriptCommand press("press NAME", "touches a control with a second finger until `let go`",
                          [](ScriptWords& words) {
                              Input::HandleFingerDown(HoldFinger, WaitForTapPosition(words.ReadNextText()));
                          });
const ScriptCommand letGo("let go", "lifts the second finger", [](ScriptWords&) { Input::HandleFingerUp(HoldFinger); });

// Returns the center of the visible part of a box.
Point GetVisibleCenter(const VisibleBox& box) { return box.GetScreenBounds().Intersection(box.ClipArea).Center(); }

void Swipe(ScriptWords& words) {
    static const std::map<std::string, Vec> directions = {
        {"up", {0, -1}}, {"down", {0, 1}}, {"left", {-1, 0}}, {"right", {1, 0}}};
    constexpr double duration = .3;
    VisibleBox box = Script::GetUniqueVisibleBox(words.ReadNextText());
    std::string direction = words.ReadNextText();
    if (!directions.contains(direction)) throw ScriptError{"expected up, down, left or right, found " + direction};
    Script::Swipe(GetVisibleCenter(box), directions.at(direction) * float(words.ReadNextNumber()), duration);
}
const ScriptCommand swipe("swipe NAME up|down|left|right PIXELS", "swipes from the middle of a control", Swipe);

void TurnWheel(ScriptWords& words) {
    VisibleBox box = Script::GetUniqueVisibleBox(words.ReadNextText());
    MouseWheel::ScrollAt(GetVisibleCenter(box), float(words.ReadNextNumber()));
}
const ScriptCommand wheel("wheel NAME NOTCHES", "turns the mouse wheel over a control: positive numbers scroll down",
                          TurnWheel);

ScriptResult CompareScrollOffset(ScriptWords& words) {
    std::string name = words.ReadNextText();
    auto compare = words.ReadComparison();
    auto* view = Script::GetUniqueVisibleBox(name).SourceBox->Owner().FindComponentInChildren<Scroll>();
    if (!view) throw ScriptError{name + " cannot be scrolled"};
    return compare(double(view->GetOffset()));
}
const ScriptCondition scrolled("scrolled NAME PIXELS", "the distance by which the list is scrolled from its start",
                               CompareScrollOffset);

const ScriptCommand type("type TEXT", "types into the input field that was tapped last",
                         [](ScriptWords& words) { Input::TypeText(words.ReadNextText()); });

const ScriptCommand enter("enter", "presses the Enter key", [](ScriptWords&) {
    Input::HandleKeyDown(Key::Enter);
    Input::HandleKeyUp(Key::Enter);
});

const ScriptCommand stick("stick X Y", "steers the hero until `stick 0 0`; -1 to 1, positive numbers are right and up",
                          [](ScriptWords& words) {
                              float x = float(words.ReadNextNumber()), y = float(words.ReadNextNumber());
                              if (!Script::MoveJoystick({x, y})) throw ScriptError{"there is no joystick"};
                          });
}  // namespace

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
        Swipe(positions[tapCount % positions.size()], {}, TapDuration);
        tapCount++;
        SimulateGame(interval - TapDuration - Time::Step);
    }
}

bool Script::TryReadImmediateOption(ScriptWords& words) { return words.TrySkipWord("at") && words.TrySkipWord("once"); }

void Script::PressBackKey() {
    Input::HandleKeyDown(Key::Escape);
    Script::SimulateGame(Time::Step);
    Input::HandleKeyUp(Key::Escape);
}

namespace {
Joystick* FindActiveJoystick() {
    static Ref<Joystick> joystick;  // cached, because a search among hundreds of enemies is slow
    if (!joystick) joystick = World::Find<Joystick>();
    return joystick && joystick->IsActive() ? joystick.Get() : nullptr;
}
}  // namespace

bool Script::MoveJoystick(Vec direction) {
    const bool isReleased = direction == Vec{};
    if (isReleased) {
        Input::HandleFingerUp(JoystickFinger);  // also necessary if the joystick is hidden
        return FindActiveJoystick() != nullptr;
    }
    Joystick* joystick = FindActiveJoystick();
    if (!joystick) return false;
    constexpr float thumbX = .5f, thumbY = .8f;  // fractions of the screen size
    const Point touchStart{Screen::Size().X * thumbX, Screen::Size().Y * thumbY};
    const Vec directionOnScreen{direction.X, -direction.Y};
    if (!joystick->IsHeld()) Input::HandleFingerDown(JoystickFinger, touchStart);
    Input::HandleFingerMove(JoystickFinger, touchStart + directionOnScreen * joystick->Radius);
    return true;
}

bool Script::PressObject(const std::string& objectName) {
    const std::optional<Point> position = FindTapPositionOrScroll(objectName).Position;
    if (!position) return false;
    Input::HandleFingerDown(TapFinger, *position);
    Input::HandleFingerUp(TapFinger);
    return true;
}
