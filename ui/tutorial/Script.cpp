// Script commands and conditions for the pointing hand.
#include "engine/script/Script.h"

#include "engine/script/Hands.h"
#include "engine/script/Names.h"

namespace {
// Returns the position of the fingertip, or nullopt if no hand is visible.
std::optional<Point> FindFingertip() {
    auto hands = Script::FindVisibleBoxes("HandTutorial");
    if (hands.empty()) return {};
    return hands.back().ToScreen.Origin;
}

void FollowHand(ScriptWords&) {
    constexpr double timeout = 10;
    std::optional<Point> tip;
    auto canTapTarget = [&]() -> ScriptResult {
        std::optional<Point> previousTip = tip;
        tip = FindFingertip();
        if (!tip) return {false, "no hand points at anything"};
        if (!previousTip || Distance(*previousTip, *tip) >= 1) return {false, "the hand moves"};
        std::string reason = Script::GetTapError(*tip);
        return {reason.empty(), reason};
    };
    ScriptResult result = Script::WaitUntil(canTapTarget, timeout);
    if (!result.IsTrue) throw ScriptError{result.Actual};
    Script::Swipe(*tip, {}, .05);
    Script::SimulateGame(1 / 60.);
}
const ScriptCommand followHand("follow hand",
                               "taps the target of the tutorial's hand as soon as it appears, within 10 s", FollowHand);

const ScriptCondition handOn(
    "hand on NAME", "the tutorial's hand points at the control", [](ScriptWords& words) -> ScriptResult {
        std::string name = words.ReadText();
        std::optional<Point> tip = FindFingertip();
        if (!tip) return {false, "no hand"};
        bool isPointedAt = std::ranges::any_of(Script::FindVisibleBoxes(name), [&](const VisibleBox& box) {
            return box.GetScreenBounds().Contains(*tip);
        });
        return {isPointedAt, isPointedAt ? "the hand points at it" : "the hand points at another object"};
    });
}  // namespace
