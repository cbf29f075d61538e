// Test script commands and conditions for touch and key input.
#include "engine/script/Hands.h"

#include "engine/base/Time.h"
#include "engine/screen/Input.h"
#include "engine/screen/MouseWheel.h"
#include "engine/screen/Scroll.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"

namespace {
// Waits until a tap on the object with this name would work. The object must not move between two steps, because a
// touch on a moving list would only stop the list. Returns the position for the tap.
Point WaitForTapPosition(const std::string& objectName) {
    // Counts simulated game time, not real time: each pass adds one Time::Step and also simulates
    // one.
    constexpr double timeout = 2;        // seconds
    constexpr float maxMovement = 1.5f;  // pixels per step
    std::string error;
    // Empty until the first usable position is found. So even an object at rest is returned only
    // at its second sighting, at least one step later.
    std::optional<Point> previousPosition;
    for (double waitedTime = 0; waitedTime <= timeout; waitedTime += Time::Step) {
        const Script::TapTarget target = Script::FindTapTarget(objectName);
        if (target.Position) {
            // Example: if the position changes by 10 pixels in one step and by 1 pixel in the
            // next, the second change is within the limit, and the newer position is returned.
            const bool hasStopped = previousPosition && Distance(*previousPosition, *target.Position) <= maxMovement;
            if (hasStopped) return *target.Position;
            previousPosition = target.Position;
            error = "it is still moving";
        } else {
            // Control is null if the name matches no visible object or several, and then waiting
            // is all that can help. Scrolling takes several steps, so the position check above
            // also waits until the list has come to rest.
            if (target.Control) Script::ScrollIntoView(*target.Control);
            error = target.Error;
        }
        // Needed in both cases: without a step, nothing on the screen could change before the next
        // attempt.
        Script::SimulateGame(Time::Step);
    }
    // Reports the reason from the last attempt, because earlier ones may no longer apply.
    throw ScriptError{error};
}

// The name must still match exactly one visible box. Nothing checks whether the tap reaches it, so
// another control in front can receive the touch.
Point GetUncheckedTapPosition(const std::string& objectName) {
    return Script::GetBoxWithTappableCenter(Script::GetUniqueVisibleBox(objectName)).GetCenter();
}

void TapObject(ScriptWords& words) {
    const std::string name = words.ReadNextText();
    // Read before the wait, so that a misspelled option fails before any game time passes.
    const bool isAtOnce = Script::TryReadImmediateOption(words);
    const Point position = isAtOnce ? GetUncheckedTapPosition(name) : WaitForTapPosition(name);
    Script::Tap(position);
}
const ScriptCommand tap(
    "tap NAME [at once]",
    "taps a control as soon as a player could react, within 2 s; at once: taps its position without any check",
    TapObject);

void TapObjectsRepeatedly(ScriptWords& words) {
    // Positions are measured once, before the first tap. The wait for the second object simulates
    // the game, so the first object should stay where it is.
    std::vector<Point> positions{WaitForTapPosition(words.ReadNextText())};
    if (words.TrySkipWord("and")) positions.push_back(WaitForTapPosition(words.ReadNextText()));
    // Both initializers run from left to right, which matches the order SECONDS INTERVAL. With 1
    // and .25, taps start at 0, .25, .5 and .75 s, so two positions get two taps each.
    const double duration = words.ReadNextNumber(), interval = words.ReadNextNumber();
    Script::TapRepeatedly(positions, duration, interval);
}
const ScriptCommand hammer("hammer NAME [and NAME] SECONDS INTERVAL",
                           "taps the same position repeatedly, or two positions in turn, without any check",
                           TapObjectsRepeatedly);

// Returns with the finger still down and without simulating a step. The separate finger ID lets
// later taps and swipes run during the hold.
void HoldObject(ScriptWords& words) {
    const Point position = WaitForTapPosition(words.ReadNextText());
    Input::HandleFingerDown(Script::HoldFinger, position);
}
const ScriptCommand press("press NAME", "touches a control with a second finger until `let go`", HoldObject);
const ScriptCommand letGo("let go", "lifts the second finger",
                          [](ScriptWords&) { Input::HandleFingerUp(Script::HoldFinger); });

// Returns the center of the visible part of a box.
Point GetVisibleCenter(const VisibleBox& box) { return box.GetScreenBounds().Intersection(box.ClipArea).Center(); }

void SwipeOverObject(ScriptWords& words) {
    // Screen coordinates: y grows downwards, so "up" is negative.
    static const std::map<std::string, Vec> directions = {
        {"up", {0, -1}}, {"down", {0, 1}}, {"left", {-1, 0}}, {"right", {1, 0}}};
    constexpr double duration = .3;
    VisibleBox box = Script::GetUniqueVisibleBox(words.ReadNextText());
    std::string direction = words.ReadNextText();
    // Checked first, because at() would throw a standard exception instead of a ScriptError.
    if (!directions.contains(direction)) throw ScriptError{"expected up, down, left or right, found " + direction};
    // Starts in the visible part, since the center of a partly clipped box can lie outside of its
    // list. "up 300" moves the finger by {0, -300}.
    Script::Swipe(GetVisibleCenter(box), directions.at(direction) * float(words.ReadNextNumber()), duration);
}
const ScriptCommand swipe("swipe NAME up|down|left|right PIXELS", "swipes from the middle of a control",
                          SwipeOverObject);

void TurnWheel(ScriptWords& words) {
    VisibleBox box = Script::GetUniqueVisibleBox(words.ReadNextText());
    MouseWheel::ScrollAt(GetVisibleCenter(box), float(words.ReadNextNumber()));
}
const ScriptCommand wheel("wheel NAME NOTCHES", "turns the mouse wheel over a control: positive numbers scroll down",
                          TurnWheel);

ScriptResult CompareScrollOffset(ScriptWords& words) {
    std::string name = words.ReadNextText();
    auto comparison = words.ReadComparison();
    // Searches the children too, so the name can belong to a parent of the list.
    auto* view = Script::GetUniqueVisibleBox(name).SourceBox->Owner().FindComponentInChildren<Scroll>();
    if (!view) throw ScriptError{name + " cannot be scrolled"};
    return comparison.Check(double(view->GetOffset()));
}
const ScriptCondition scrolled("scrolled NAME PIXELS", "the distance by which the list is scrolled from its start",
                               CompareScrollOffset);

const ScriptCommand type("type TEXT", "types into the input field that was tapped last",
                         [](ScriptWords& words) { Input::TypeText(words.ReadNextText()); });

// No step is simulated between the two events, unlike in PressBackKey().
const ScriptCommand enter("enter", "presses the Enter key", [](ScriptWords&) {
    Input::HandleKeyDown(Key::Enter);
    Input::HandleKeyUp(Key::Enter);
});

// Here positive y means up, and MoveJoystick() flips it for the screen. The finger stays down
// after the command. "0 0" lifts it, but still fails if no joystick is active.
void Steer(ScriptWords& words) {
    const float x = float(words.ReadNextNumber()), y = float(words.ReadNextNumber());
    if (!Script::MoveJoystick({x, y})) throw ScriptError{"there is no joystick"};
}
const ScriptCommand stick("stick X Y", "steers the hero until `stick 0 0`; -1 to 1, positive numbers are right and up",
                          Steer);
}  // namespace

bool Script::TryReadImmediateOption(ScriptWords& words) {
    if (!words.TrySkipWord("at")) return false;
    // "at" is already consumed here, so the caller could not read it as something else.
    if (!words.TrySkipWord("once")) throw ScriptError{"expected `once` after `at`"};
    return true;
}
