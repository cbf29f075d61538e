// What a player's hands do.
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
constexpr int Forefinger = 1;  // that scripts tap with
constexpr int OtherHand = 3;   // that stays on something meanwhile
constexpr double TapSeconds = .05;

// What has that name, if a finger can reach it now; else nothing, and the reason.
std::optional<VisibleBox> Reach(const std::string& name, std::string& why) {
    try {
        VisibleBox target = Script::AimAtVisiblePart(Script::GetOnlyVisibleBox(name));
        why = Script::GetReasonNotPressable(target);
        if (why.empty()) return target;
        if (auto* list = target.Source->Owner().FindInParents<Scroll>())
            list->ScrollIntoView(target.Source->Owner(), .1f);
    } catch (const ScriptError& fault) {
        why = fault.Message;
    }
    return {};
}

// Where a finger reaches what has that name, once that stands still.
Point Await(const std::string& name) {
    std::string why;
    std::optional<VisibleBox> target;
    Point last{-1, -1};
    auto atRest = [&]() -> ScriptResult {  // a finger on a gliding list would only stop it
        target = Reach(name, why);
        if (!target) return {false, why};
        Point before = std::exchange(last, target->ToScreen.Origin);
        if (Distance(before, last) > 1.5f) {
            target.reset();
            why = "it moves";
        }
        return {target.has_value(), why};
    };
    Script::WaitUntil(atRest, 2);
    if (!target) throw ScriptError{why};
    return target->ToScreen.Origin;
}

void Tap(ScriptWords& words) {
    std::string name = words.ReadText();
    bool isAtOnce = Script::ReadAtOnce(words);
    Script::Swipe(isAtOnce ? Script::AimAtVisiblePart(Script::GetOnlyVisibleBox(name)).ToScreen.Origin : Await(name),
                  {}, TapSeconds);
}
const ScriptCommand tap(
    "tap NAME [at once]",
    "taps a control as soon as a player could react, within 2 s; at once: taps its position without any check", Tap);

const ScriptCommand hammer("hammer NAME [and NAME] SECONDS INTERVAL",
                           "taps the same position repeatedly, or two positions in turn, without any check",
                           [](ScriptWords& words) {
                               std::vector<Point> spots{Await(words.ReadText())};
                               if (words.SkipWord("and")) spots.push_back(Await(words.ReadText()));
                               double seconds = words.ReadNumber();
                               Script::TapRepeatedly(spots, seconds, words.ReadNumber());
                           });

const ScriptCommand press("press NAME", "touches a control with a second finger until `let go`",
                          [](ScriptWords& words) { Input::FingerDown(OtherHand, Await(words.ReadText())); });
const ScriptCommand letGo("let go", "lifts the second finger", [](ScriptWords&) { Input::FingerUp(OtherHand); });

void Swipe(ScriptWords& words) {
    static const std::map<std::string, Vec> ways = {
        {"up", {0, -1}}, {"down", {0, 1}}, {"left", {-1, 0}}, {"right", {1, 0}}};
    VisibleBox on = Script::GetOnlyVisibleBox(words.ReadText());
    std::string way = words.ReadText();
    if (!ways.contains(way)) throw ScriptError{"expected up, down, left or right; there was " + way};
    Script::Swipe(on.GetScreenBounds().Intersection(on.ClipArea).Center(), ways.at(way) * float(words.ReadNumber()),
                  .3);
}
const ScriptCommand swipe("swipe NAME up|down|left|right PIXELS", "swipes from the middle of a control", Swipe);

void TurnWheel(ScriptWords& words) {
    VisibleBox on = Script::GetOnlyVisibleBox(words.ReadText());
    MouseWheel::ScrollAt(on.GetScreenBounds().Intersection(on.ClipArea).Center(), float(words.ReadNumber()));
}
const ScriptCommand wheel("wheel NAME NOTCHES", "turns the mouse wheel over a control: positive numbers scroll down",
                          TurnWheel);

const ScriptCondition scrolled("scrolled NAME PIXELS", "the distance by which the list is scrolled from its start",
                               [](ScriptWords& words) {
                                   std::string name = words.ReadText();
                                   auto compare = words.ReadComparison();
                                   auto* view =
                                       Script::GetOnlyVisibleBox(name).Source->Owner().FindInChildren<Scroll>();
                                   if (!view) throw ScriptError{name + " does not scroll"};
                                   return compare(double(view->GetOffset()));
                               });

const ScriptCommand type("type TEXT", "types into the input field that was tapped last",
                         [](ScriptWords& words) { Input::TypeText(words.ReadText()); });

const ScriptCommand enter("enter", "presses the Enter key", [](ScriptWords&) {
    Input::KeyDown(Key::Enter);
    Input::KeyUp(Key::Enter);
});

const ScriptCommand stick("stick X Y", "steers the hero until `stick 0 0`; -1 to 1, positive numbers are right and up",
                          [](ScriptWords& words) {
                              float x = float(words.ReadNumber());
                              if (!Script::Steer({x, float(words.ReadNumber())}))
                                  throw ScriptError{"there is no joystick"};
                          });
}  // namespace

std::string Script::GetReasonNotPressable(const VisibleBox& target) {
    Object& o = target.Source->Owner();
    Point at = target.ToScreen.Origin;
    if (!target.ClipArea.Contains(at) || !Rect{0, 0, Screen::Size().X, Screen::Size().Y}.Contains(at))
        return "it is off the screen";
    Box* hit = Screens::FindBoxAt(at);
    if (!hit) return GetReasonNotTouchable(at);
    if (!IsInSubtree(&hit->Owner(), o) && !IsInSubtree(&o, hit->Owner()))
        return Script::GetPath(hit->Owner()) + " covers it";
    auto* button = hit->Owner().FindInParents<Button>();
    if (button && !(button->Interactable && button->IsActive())) return "it is disabled";
    return GetReasonNotTouchable(at);
}

std::string Script::GetReasonNotTouchable(Point position) {
    Box* hit = Screens::FindBoxAt(position);
    if (!hit) return "nothing there feels a finger";
    bool isMeant = Input::FindTouchableAt(position) == Screens::FindTouchable(&hit->Owner());
    if (!isMeant) return "nobody can have seen it yet";
    return Input::IsTooEarlyToTap(position) ? "it has come up under the taps there" : "";
}

VisibleBox Script::AimAtVisiblePart(VisibleBox target) {
    bool isBackdrop = target.GetScreenBounds().W >= Screen::Size().X && target.GetScreenBounds().H >= Screen::Size().Y;
    if (isBackdrop && !GetReasonNotPressable(target).empty()) target.ToScreen.Origin = {10, Screen::Size().Y - 10};
    return target;
}

void Script::Swipe(Point start, Vec movement, double duration) {
    Input::FingerDown(Forefinger, start);
    int steps = std::max(1, int(duration * Time::StepsPerSecond));
    for (int i = 1; i <= steps; i++) {
        Script::RunFor(Time::Step);
        if (movement != Vec{}) Input::FingerMove(Forefinger, start + movement * (float(i) / float(steps)));
    }
    Input::FingerUp(Forefinger);
    Script::RunFor(Time::Step);
}

void Script::TapRepeatedly(const std::vector<Point>& positions, double duration, double interval) {
    size_t taps = 0;
    for (double since = 0; since < duration; since += interval) {
        Swipe(positions[taps++ % positions.size()], {}, TapSeconds);
        RunFor(interval - TapSeconds - Time::Step);
    }
}

bool Script::ReadAtOnce(ScriptWords& words) { return words.SkipWord("at") && words.SkipWord("once"); }

void Script::PressBack() {
    Input::KeyDown(Key::Escape);
    Script::RunFor(Time::Step);
    Input::KeyUp(Key::Escape);
}

bool Script::Steer(Vec direction) {
    constexpr int thumb = 2;
    static Ref<Joystick> joystick;  // looking for it among a swarm takes longer than a step of the battle
    if (!joystick) joystick = World::Find<Joystick>();
    if (direction == Vec{}) Input::FingerUp(thumb);  // also while the stick is hidden
    if (!joystick || !joystick->IsActive()) return false;
    if (direction == Vec{}) return true;
    Point rest{Screen::Size().X * .5f, Screen::Size().Y * .8f};  // where a thumb hides nothing
    if (!joystick->IsHeld()) Input::FingerDown(thumb, rest);
    Input::FingerMove(thumb, rest + Vec{direction.X, -direction.Y} * joystick->Radius);
    return true;
}

bool Script::Press(const std::string& name) {
    std::string why;
    auto target = Reach(name, why);
    if (!target) return false;
    Input::FingerDown(Forefinger, target->ToScreen.Origin);
    Input::FingerUp(Forefinger);
    return true;
}
