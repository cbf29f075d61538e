// Play script commands and conditions for touch and key input.
#include "engine/script/Hands.h"

#include "engine/base/Time.h"
#include "engine/screen/Button.h"
#include "engine/screen/Input.h"
#include "engine/screen/IsInSubtree.h"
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

// Returns the object with this name if it can be pressed. Otherwise, returns nullopt and sets `reason`. If the object
// is in a list, also scrolls to it, so that the next call can succeed.
std::optional<VisibleBox> FindPressable(const std::string& name, std::string& reason) {
    try {
        VisibleBox target = Script::ChooseTapPosition(Script::GetUniqueVisibleBox(name));
        reason = Script::GetPressError(target);
        if (reason.empty()) return target;
        if (auto* list = target.SourceBox->Owner().FindComponentInParents<Scroll>())
            list->ScrollIntoView(target.SourceBox->Owner(), .1f);
    } catch (const ScriptError& error) {
        reason = error.Message;
    }
    return {};
}

// Waits until the object with this name can be pressed and has stopped moving. Returns its position.
Point WaitForPressable(const std::string& name) {
    constexpr double timeout = 2;
    constexpr float maxMovement = 1.5f;  // pixels per step
    std::string reason;
    std::optional<VisibleBox> target;
    Point position{-1, -1};
    auto findRestingTarget = [&]() -> ScriptResult {
        target = FindPressable(name, reason);
        if (!target) return {false, reason};
        Point previousPosition = std::exchange(position, target->ToScreen.Origin);
        bool isMoving = Distance(previousPosition, position) > maxMovement;
        if (isMoving) {  // a touch on a moving list would only stop it
            target.reset();
            reason = "it is still moving";
        }
        return {target.has_value(), reason};
    };
    Script::WaitUntil(findRestingTarget, timeout);
    if (!target) throw ScriptError{reason};
    return target->ToScreen.Origin;
}

void Tap(ScriptWords& words) {
    std::string name = words.ReadText();
    bool isAtOnce = Script::SkipAtOnceOption(words);
    Point position = isAtOnce ? Script::ChooseTapPosition(Script::GetUniqueVisibleBox(name)).ToScreen.Origin
                              : WaitForPressable(name);
    Script::Swipe(position, {}, TapDuration);
}
const ScriptCommand tap(
    "tap NAME [at once]",
    "taps a control as soon as a player could react, within 2 s; at once: taps its position without any check", Tap);

void Hammer(ScriptWords& words) {
    std::vector<Point> positions{WaitForPressable(words.ReadText())};
    if (words.TrySkipWord("and")) positions.push_back(WaitForPressable(words.ReadText()));
    double duration = words.ReadNumber();
    Script::TapRepeatedly(positions, duration, words.ReadNumber());
}
const ScriptCommand hammer("hammer NAME [and NAME] SECONDS INTERVAL",
                           "taps the same position repeatedly, or two positions in turn, without any check", Hammer);

const ScriptCommand press("press NAME", "touches a control with a second finger until `let go`",
                          [](ScriptWords& words) {
                              Input::HandleFingerDown(HoldFinger, WaitForPressable(words.ReadText()));
                          });
const ScriptCommand letGo("let go", "lifts the second finger", [](ScriptWords&) { Input::HandleFingerUp(HoldFinger); });

// Returns the center of the visible part of a box.
Point GetVisibleCenter(const VisibleBox& box) { return box.GetScreenBounds().Intersection(box.ClipArea).Center(); }

void Swipe(ScriptWords& words) {
    static const std::map<std::string, Vec> directions = {
        {"up", {0, -1}}, {"down", {0, 1}}, {"left", {-1, 0}}, {"right", {1, 0}}};
    constexpr double duration = .3;
    VisibleBox box = Script::GetUniqueVisibleBox(words.ReadText());
    std::string direction = words.ReadText();
    if (!directions.contains(direction)) throw ScriptError{"expected up, down, left or right, found " + direction};
    Script::Swipe(GetVisibleCenter(box), directions.at(direction) * float(words.ReadNumber()), duration);
}
const ScriptCommand swipe("swipe NAME up|down|left|right PIXELS", "swipes from the middle of a control", Swipe);

void TurnWheel(ScriptWords& words) {
    VisibleBox box = Script::GetUniqueVisibleBox(words.ReadText());
    MouseWheel::ScrollAt(GetVisibleCenter(box), float(words.ReadNumber()));
}
const ScriptCommand wheel("wheel NAME NOTCHES", "turns the mouse wheel over a control: positive numbers scroll down",
                          TurnWheel);

ScriptResult CompareScrollOffset(ScriptWords& words) {
    std::string name = words.ReadText();
    auto compare = words.ReadComparison();
    auto* view = Script::GetUniqueVisibleBox(name).SourceBox->Owner().FindComponentInChildren<Scroll>();
    if (!view) throw ScriptError{name + " cannot be scrolled"};
    return compare(double(view->GetOffset()));
}
const ScriptCondition scrolled("scrolled NAME PIXELS", "the distance by which the list is scrolled from its start",
                               CompareScrollOffset);

const ScriptCommand type("type TEXT", "types into the input field that was tapped last",
                         [](ScriptWords& words) { Input::TypeText(words.ReadText()); });

const ScriptCommand enter("enter", "presses the Enter key", [](ScriptWords&) {
    Input::HandleKeyDown(Key::Enter);
    Input::HandleKeyUp(Key::Enter);
});

const ScriptCommand stick("stick X Y", "steers the hero until `stick 0 0`; -1 to 1, positive numbers are right and up",
                          [](ScriptWords& words) {
                              float x = float(words.ReadNumber()), y = float(words.ReadNumber());
                              if (!Script::MoveJoystick({x, y})) throw ScriptError{"there is no joystick"};
                          });
}  // namespace

std::string Script::GetPressError(const VisibleBox& box) {
    Object& object = box.SourceBox->Owner();
    Point position = box.ToScreen.Origin;
    Rect screen{0, 0, Screen::Size().X, Screen::Size().Y};
    if (!box.ClipArea.Contains(position) || !screen.Contains(position)) return "it is outside of the screen";
    Box* hit = Screens::FindTopmostBoxAt(position);
    if (!hit) return GetTapError(position);
    bool isSame = IsInSubtree(&hit->Owner(), object) || IsInSubtree(&object, hit->Owner());
    if (!isSame) return "it is covered by " + Script::GetObjectPath(hit->Owner());
    auto* button = hit->Owner().FindComponentInParents<Button>();
    if (button && !(button->Interactable && button->IsActive())) return "it is disabled";
    return GetTapError(position);
}

std::string Script::GetTapError(Point position) {
    Box* hit = Screens::FindTopmostBoxAt(position);
    if (!hit) return "nothing reacts to a touch there";
    bool wasSeen = Input::FindTouchableAt(position) == Screens::FindTouchableInParents(&hit->Owner());
    if (!wasSeen) return "the player cannot have seen it yet";
    return Input::IsTooEarlyToTap(position) ? "it has just appeared, and ignores the next taps" : "";
}

VisibleBox Script::ChooseTapPosition(VisibleBox target) {
    constexpr float cornerDistance = 10;
    Rect bounds = target.GetScreenBounds();
    bool isFullScreen = bounds.W >= Screen::Size().X && bounds.H >= Screen::Size().Y;
    if (isFullScreen && !GetPressError(target).empty())
        target.ToScreen.Origin = {cornerDistance, Screen::Size().Y - cornerDistance};
    return target;
}

void Script::Swipe(Point start, Vec movement, double duration) {
    Input::HandleFingerDown(TapFinger, start);
    int steps = std::max(1, int(duration * Time::StepsPerSecond));
    for (int i = 1; i <= steps; i++) {
        Script::SimulateGame(Time::Step);
        if (movement != Vec{}) Input::HandleFingerMove(TapFinger, start + movement * (float(i) / float(steps)));
    }
    Input::HandleFingerUp(TapFinger);
    Script::SimulateGame(Time::Step);
}

void Script::TapRepeatedly(const std::vector<Point>& positions, double duration, double interval) {
    size_t tapCount = 0;
    for (double elapsed = 0; elapsed < duration; elapsed += interval) {
        Swipe(positions[tapCount % positions.size()], {}, TapDuration);
        tapCount++;
        SimulateGame(interval - TapDuration - Time::Step);
    }
}

bool Script::SkipAtOnceOption(ScriptWords& words) { return words.TrySkipWord("at") && words.TrySkipWord("once"); }

void Script::PressBackKey() {
    Input::HandleKeyDown(Key::Escape);
    Script::SimulateGame(Time::Step);
    Input::HandleKeyUp(Key::Escape);
}

bool Script::MoveJoystick(Vec direction) {
    static Ref<Joystick> joystick;  // cached, because a search among hundreds of enemies is slow
    if (!joystick) joystick = World::Find<Joystick>();
    bool isReleased = direction == Vec{};
    if (isReleased) Input::HandleFingerUp(JoystickFinger);  // also releases the finger if the joystick is hidden
    if (!joystick || !joystick->IsActive()) return false;
    if (isReleased) return true;
    Point center{Screen::Size().X * .5f, Screen::Size().Y * .8f};
    if (!joystick->IsHeld()) Input::HandleFingerDown(JoystickFinger, center);
    Input::HandleFingerMove(JoystickFinger, center + Vec{direction.X, -direction.Y} * joystick->Radius);
    return true;
}

bool Script::PressObject(const std::string& objectName) {
    std::string reason;
    auto target = FindPressable(objectName, reason);
    if (!target) return false;
    Input::HandleFingerDown(TapFinger, target->ToScreen.Origin);
    Input::HandleFingerUp(TapFinger);
    return true;
}
