// What a player's hands do.
#include "engine/script/Hands.h"

#include "engine/base/Time.h"
#include "engine/screen/Button.h"
#include "engine/screen/Input.h"
#include "engine/screen/IsWithin.h"
#include "engine/screen/Joystick.h"
#include "engine/screen/Scroll.h"
#include "engine/screen/Wheel.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "engine/world/World.h"

namespace {
constexpr int Forefinger = 1;  // that scripts tap with
constexpr int OtherHand = 3;   // that stays on something meanwhile
constexpr double TapSeconds = .05;

// What has that name, if a finger can reach it now; else nothing, and the reason.
std::optional<SeenBox> Reach(const std::string& name, std::string& why) {
    try {
        SeenBox target = Script::AimAt(Script::SeenOne(name));
        why = Script::WhyNotPress(target);
        if (why.empty()) return target;
        if (auto* list = target.What->Owner().GetAbove<Scroll>()) list->Show(target.What->Owner(), .1f);
    } catch (const ScriptFault& fault) {
        why = fault.What;
    }
    return {};
}

// Where a finger reaches what has that name, once that stands still.
Point Await(const std::string& name) {
    std::string why;
    std::optional<SeenBox> target;
    Point last{-1, -1};
    auto atRest = [&]() -> ScriptAnswer {  // a finger on a gliding list would only stop it
        target = Reach(name, why);
        if (!target) return {false, why};
        Point before = std::exchange(last, target->Place.Origin);
        if (Distance(before, last) > 1.5f) {
            target.reset();
            why = "it moves";
        }
        return {target.has_value(), why};
    };
    Script::Wait(atRest, 2);
    if (!target) throw ScriptFault{why};
    return target->Place.Origin;
}

void Tap(ScriptWords& words) {
    std::string name = words.Text();
    bool isAtOnce = Script::IsAtOnce(words);
    Script::Touch(isAtOnce ? Script::AimAt(Script::SeenOne(name)).Place.Origin : Await(name), {}, TapSeconds);
}
const ScriptCommand tap("tap NAME [at once]",
                        "presses something as soon as a person could have seen it, within 2 s; at once: puts a finger "
                        "there now, whatever comes of it",
                        Tap);

const ScriptCommand hammer("hammer NAME [and NAME] SECONDS APART",
                           "taps on where that is now, or there and there in turn, one tap each so many seconds, "
                           "whatever comes of it",
                           [](ScriptWords& words) {
                               std::vector<Point> spots{Await(words.Text())};
                               if (words.Take("and")) spots.push_back(Await(words.Text()));
                               double seconds = words.Number();
                               Script::Hammer(spots, seconds, words.Number());
                           });

const ScriptCommand press("press NAME", "puts a finger of the other hand on it, and keeps it there until `let go`",
                          [](ScriptWords& words) { Input::FingerDown(OtherHand, Await(words.Text())); });
const ScriptCommand letGo("let go", "lifts that finger", [](ScriptWords&) { Input::FingerUp(OtherHand); });

void Swipe(ScriptWords& words) {
    static const std::map<std::string, Vec> ways = {
        {"up", {0, -1}}, {"down", {0, 1}}, {"left", {-1, 0}}, {"right", {1, 0}}};
    SeenBox on = Script::SeenOne(words.Text());
    std::string way = words.Text();
    if (!ways.contains(way)) throw ScriptFault{"expected up, down, left or right; there was " + way};
    Script::Touch(on.Bounds().Common(on.Cut).Center(), ways.at(way) * float(words.Number()), .3);
}
const ScriptCommand swipe("swipe NAME up|down|left|right PIXELS", "drags a finger from its middle", Swipe);

void TurnWheel(ScriptWords& words) {
    SeenBox on = Script::SeenOne(words.Text());
    Wheel::Turn(on.Bounds().Common(on.Cut).Center(), float(words.Number()));
}
const ScriptCommand wheel("wheel NAME NOTCHES", "turns the mouse's wheel over it, down or with a minus up", TurnWheel);

const ScriptQuestion scrolled("scrolled NAME PIXELS", "the view in it stands so far from its start",
                              [](ScriptWords& words) {
                                  std::string name = words.Text();
                                  auto compare = words.Comparison();
                                  auto* view = Script::SeenOne(name).What->Owner().GetBelow<Scroll>();
                                  if (!view) throw ScriptFault{name + " does not scroll"};
                                  return compare(double(view->Offset()));
                              });

const ScriptCommand type("type TEXT", "types into the input field that was tapped last",
                         [](ScriptWords& words) { Input::Type(words.Text()); });

const ScriptCommand enter("enter", "presses the Enter key", [](ScriptWords&) {
    Input::KeyDown(Key::Enter);
    Input::KeyUp(Key::Enter);
});

const ScriptCommand stick("stick X Y", "steers to the right and up, from -1 to 1 each way, until `stick 0 0`",
                          [](ScriptWords& words) {
                              float x = float(words.Number());
                              if (!Script::Steer({x, float(words.Number())})) throw ScriptFault{"there is no joystick"};
                          });
}  // namespace

std::string Script::WhyNotPress(const SeenBox& target) {
    Object& o = target.What->Owner();
    Point at = target.Place.Origin;
    if (!target.Cut.Has(at) || !Rect{0, 0, Screen::Size().X, Screen::Size().Y}.Has(at)) return "it is off the screen";
    Box* hit = Screens::At(at);
    if (!hit) return WhyNotTouch(at);
    if (!IsWithin(&hit->Owner(), o) && !IsWithin(&o, hit->Owner())) return Script::PathOf(hit->Owner()) + " covers it";
    auto* button = hit->Owner().GetAbove<Button>();
    if (button && !(button->Interactable && button->IsLive())) return "it is disabled";
    return WhyNotTouch(at);
}

std::string Script::WhyNotTouch(Point at) {
    Box* hit = Screens::At(at);
    if (!hit) return "nothing there feels a finger";
    bool isMeant = Input::HolderAt(at) == Screens::HolderOf(&hit->Owner());
    if (!isMeant) return "nobody can have seen it yet";
    return Input::IsTooSoon(at) ? "it has come up under the taps there" : "";
}

SeenBox Script::AimAt(SeenBox target) {
    bool isBackdrop = target.Bounds().W >= Screen::Size().X && target.Bounds().H >= Screen::Size().Y;
    if (isBackdrop && !WhyNotPress(target).empty()) target.Place.Origin = {10, Screen::Size().Y - 10};
    return target;
}

void Script::Touch(Point from, Vec way, double seconds) {
    Input::FingerDown(Forefinger, from);
    int steps = std::max(1, int(seconds * Time::StepsPerSecond));
    for (int i = 1; i <= steps; i++) {
        Script::Run(Time::Step);
        if (way != Vec{}) Input::FingerMove(Forefinger, from + way * (float(i) / float(steps)));
    }
    Input::FingerUp(Forefinger);
    Script::Run(Time::Step);
}

void Script::Hammer(const std::vector<Point>& spots, double seconds, double apart) {
    size_t taps = 0;
    for (double since = 0; since < seconds; since += apart) {
        Touch(spots[taps++ % spots.size()], {}, TapSeconds);
        Run(apart - TapSeconds - Time::Step);
    }
}

bool Script::IsAtOnce(ScriptWords& words) { return words.Take("at") && words.Take("once"); }

void Script::PressBack() {
    Input::KeyDown(Key::Escape);
    Script::Run(Time::Step);
    Input::KeyUp(Key::Escape);
}

bool Script::Steer(Vec direction) {
    constexpr int thumb = 2;
    static Ref<Joystick> joystick;  // looking for it among a swarm takes longer than a step of the battle
    if (!joystick) joystick = World::Find<Joystick>();
    if (direction == Vec{}) Input::FingerUp(thumb);  // also while the stick is hidden
    if (!joystick || !joystick->IsLive()) return false;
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
    Input::FingerDown(Forefinger, target->Place.Origin);
    Input::FingerUp(Forefinger);
    return true;
}
