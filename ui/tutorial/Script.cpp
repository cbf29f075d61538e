// What scripts say about the pointing hand.
#include "engine/script/Script.h"

#include "engine/script/Hands.h"
#include "engine/script/Names.h"

namespace {
// Where the fingertip is; nothing while no hand is seen.
std::optional<Point> Fingertip() {
    auto hands = Script::FindVisibleBoxes("HandTutorial");
    if (hands.empty()) return {};
    return hands.back().ToScreen.Origin;
}

void FollowHand(ScriptWords&) {
    constexpr double patience = 10;
    std::optional<Point> tip;
    auto atRest = [&]() -> ScriptResult {
        std::optional<Point> before = std::exchange(tip, Fingertip());
        if (!tip) return {false, "no hand points at anything"};
        if (!before || Distance(*before, *tip) >= 1) return {false, "the hand moves"};
        std::string why = Script::GetReasonNotTouchable(*tip);
        return {why.empty(), why};
    };
    if (ScriptResult answer = Script::WaitUntil(atRest, patience); !answer.IsTrue) throw ScriptError{answer.Actual};
    Script::Swipe(*tip, {}, .05);
    Script::RunFor(1 / 60.);
}
const ScriptCommand followHand("follow hand",
                               "taps the target of the tutorial's hand as soon as it appears, within 10 s", FollowHand);

const ScriptCondition handOn("hand on NAME", "the tutorial's hand points at the control",
                             [](ScriptWords& words) -> ScriptResult {
                                 std::string name = words.ReadText();
                                 std::optional<Point> tip = Fingertip();
                                 if (!tip) return {false, "no hand"};
                                 bool isOn = std::ranges::any_of(
                                     Script::FindVisibleBoxes(name),
                                     [&](const VisibleBox& seen) { return seen.GetScreenBounds().Contains(*tip); });
                                 return {isOn, isOn ? "it does" : "it points elsewhere"};
                             });
}  // namespace
