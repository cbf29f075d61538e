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

// Observes the hand in every step. Script::WaitUntil() calls CheckIfTargetCanBeTapped().
struct HandObserver {
    std::optional<Point> Fingertip;

    ScriptResult CheckIfTargetCanBeTapped() {
        const std::optional<Point> previousFingertip = Fingertip;
        Fingertip = FindFingertip();
        if (!Fingertip) return {.IsTrue = false, .Actual = "no hand points at anything"};
        constexpr float maxMovement = 1;  // pixels
        const bool hasStopped = previousFingertip && Distance(*previousFingertip, *Fingertip) < maxMovement;
        if (!hasStopped) return {.IsTrue = false, .Actual = "the hand moves"};
        const std::string tapError = Script::GetTapErrorAt(*Fingertip);
        return {.IsTrue = tapError.empty(), .Actual = tapError};
    }
};

void TapTargetOfHand(ScriptWords&) {
    constexpr double timeout = 10, tapDuration = .05, reactionTime = 1 / 60.;  // seconds
    constexpr Vec noMovement{0, 0};
    HandObserver hand;
    const ScriptResult result = Script::WaitUntil([&hand] { return hand.CheckIfTargetCanBeTapped(); }, timeout);
    if (!result.IsTrue) throw ScriptError{result.Actual};
    Script::Swipe(*hand.Fingertip, noMovement, tapDuration);
    Script::SimulateGame(reactionTime);
}
const ScriptCommand followHand("follow hand",
                               "taps the target of the tutorial's hand as soon as it appears, within 10 s",
                               TapTargetOfHand);

ScriptResult CheckHandTarget(ScriptWords& words) {
    const std::string objectName = words.ReadText();
    const std::optional<Point> fingertip = FindFingertip();
    if (!fingertip) return {.IsTrue = false, .Actual = "no hand"};
    auto containsFingertip = [&](const VisibleBox& box) { return box.GetScreenBounds().Contains(*fingertip); };
    const bool isTarget = std::ranges::any_of(Script::FindVisibleBoxes(objectName), containsFingertip);
    return {.IsTrue = isTarget, .Actual = isTarget ? "the hand points at it" : "the hand points at another object"};
}
const ScriptCondition handOn("hand on NAME", "the tutorial's hand points at the control", CheckHandTarget);
}  // namespace
