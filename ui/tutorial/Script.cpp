// What scripts say about the pointing hand.
#include "engine/script/Script.h"

#include "engine/script/Hands.h"
#include "engine/script/Names.h"

namespace {
// Where the fingertip is; nothing while no hand is seen.
std::optional<Point> Fingertip() {
    auto hands = Script::Seen("HandTutorial");
    if (hands.empty()) return {};
    return hands.back().Place.Origin;
}

void FollowHand(ScriptWords&) {
    constexpr double patience = 10;
    std::optional<Point> tip;
    auto atRest = [&]() -> ScriptAnswer {
        std::optional<Point> before = std::exchange(tip, Fingertip());
        if (!tip) return {false, "no hand points at anything"};
        if (!before || Distance(*before, *tip) >= 1) return {false, "the hand moves"};
        std::string why = Script::WhyNotTouch(*tip);
        return {why.empty(), why};
    };
    if (ScriptAnswer answer = Script::Wait(atRest, patience); !answer.Holds) throw ScriptFault{answer.Found};
    Script::Touch(*tip, {}, .05);
    Script::Run(1 / 60.);
}
const ScriptCommand followHand("follow hand", "taps what the hand points at, as soon as it does, within 10 s",
                               FollowHand);

const ScriptQuestion handOn("hand on NAME", "the hand points at it", [](ScriptWords& words) -> ScriptAnswer {
    std::string name = words.Text();
    std::optional<Point> tip = Fingertip();
    if (!tip) return {false, "no hand"};
    bool isOn = std::ranges::any_of(Script::Seen(name), [&](const SeenBox& seen) { return seen.Bounds().Has(*tip); });
    return {isOn, isOn ? "it does" : "it points elsewhere"};
});
}  // namespace
