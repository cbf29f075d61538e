// What a player's hands do.
#include "engine/Input.h"
#include "engine/screen/Button.h"
#include "engine/screen/Scroll.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"

namespace {
constexpr int Thumb = 1;  // the finger that scripts touch with

bool IsWithin(const Object* o, const Object& in) {
    while (o && o != &in) o = o->Parent();
    return o;
}

// Why a finger cannot press this now; an empty text if it can.
std::string WhyNot(const SeenBox& target) {
    Object& o = target.What->Owner();
    Point at = target.Place.Origin;
    if (!target.Cut.Has(at) || !Rect{0, 0, Screen::Size().X, Screen::Size().Y}.Has(at)) return "it is off the screen";
    Box* hit = Screens::At(at);
    if (!hit) return "nothing there feels a finger";
    if (!IsWithin(&hit->Owner(), o) && !IsWithin(&o, hit->Owner())) return Script::PathOf(hit->Owner()) + " covers it";
    auto* button = hit->Owner().GetAbove<Button>();
    if (button && !(button->Interactable && button->IsLive())) return "it is disabled";
    return "";
}

void Touch(Point from, Vec way, double seconds) {
    Input::FingerDown(Thumb, from);
    int steps = std::max(1, int(seconds * 60));
    for (int i = 1; i <= steps; i++) {
        Script::Run(1 / 60.);
        if (way != Vec{}) Input::FingerMove(Thumb, from + way * (float(i) / float(steps)));
    }
    Input::FingerUp(Thumb);
    Script::Run(1 / 60.);
}

void Tap(ScriptWords& words) {
    std::string name = words.Text();
    std::optional<SeenBox> target;
    ScriptAnswer answer = Script::Wait(
        [&]() -> ScriptAnswer {
            try {
                target = Script::SeenOne(name);
            } catch (const ScriptFault& fault) {
                return {false, fault.What};
            }
            std::string fault = WhyNot(*target);
            auto* list = target->What->Owner().GetAbove<Scroll>();
            if (list && !fault.empty()) list->Show(target->What->Owner(), .1f);
            return {fault.empty(), fault};
        },
        2);
    if (!answer.Holds) throw ScriptFault{answer.Found};
    Touch(target->Place.Origin, {}, .05);
}
const ScriptCommand tap("tap NAME", "presses something as soon as a finger can reach it, within 2 s", Tap);

void Swipe(ScriptWords& words) {
    static const std::map<std::string, Vec> ways = {
        {"up", {0, -1}}, {"down", {0, 1}}, {"left", {-1, 0}}, {"right", {1, 0}}};
    SeenBox on = Script::SeenOne(words.Text());
    std::string way = words.Text();
    if (!ways.contains(way)) throw ScriptFault{"expected up, down, left or right; there was " + way};
    Touch(on.Bounds().Common(on.Cut).Center(), ways.at(way) * float(words.Number()), .3);
}
const ScriptCommand swipe("swipe NAME up|down|left|right PIXELS", "drags a finger from its middle", Swipe);

const ScriptCommand back("back", "presses the back key", [](ScriptWords&) {
    Input::KeyDown(Key::Escape);
    Script::Run(1 / 60.);
    Input::KeyUp(Key::Escape);
});
}  // namespace
