// Test script commands and conditions for the pointing hand of the tutorial.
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

// Returns whether the hand has stopped at a position that the player can tap. Otherwise, the result contains the
// reason. The parameters are the positions of the fingertip in the previous and in the current step of the game.
ScriptResult CheckIfHandHasStopped(std::optional<Point> previousFingertip, std::optional<Point> fingertip) {
    constexpr float maxMovement = 1;  // pixels
    if (!fingertip) return {.IsTrue = false, .Actual = "no hand points at anything"};
    const bool hasStopped = previousFingertip && Distance(*previousFingertip, *fingertip) < maxMovement;
    if (!hasStopped) return {.IsTrue = false, .Actual = "the hand moves"};
    const std::string tapError = Script::GetReasonTapWouldFailAt(*fingertip);
    const bool canTap = tapError.empty();
    return {.IsTrue = canTap, .Actual = tapError};
}

// Waits until the tutorial's hand points at a position that the player can tap. Returns this position.
Point WaitForTutorialHand() {
    constexpr double timeout = 10;  // seconds
    std::optional<Point> previousFingertip, fingertip;
    auto checkHand = [&] {
        previousFingertip = fingertip;
        fingertip = FindFingertip();
        return CheckIfHandHasStopped(previousFingertip, fingertip);
    };
    const auto [hasStopped, problem] = Script::WaitUntil(checkHand, timeout);
    if (!hasStopped) throw ScriptError{problem};
    return *fingertip;
}

void TapTargetOfHand(ScriptWords&) {
    constexpr double reactionTime = 1 / 60.;  // seconds
    Script::Tap(WaitForTutorialHand());
    Script::SimulateGame(reactionTime);
}
const ScriptCommand followHand("follow hand",
                               "taps the target of the tutorial's hand as soon as it appears, within 10 s",
                               TapTargetOfHand);

ScriptResult CheckHandTarget(ScriptWords& words) {
    const std::string objectName = words.ReadNextText();
    const std::optional<Point> fingertip = FindFingertip();
    if (!fingertip) return {.IsTrue = false, .Actual = "no hand"};
    auto containsFingertip = [&](const VisibleBox& box) { return box.GetScreenBounds().Contains(*fingertip); };
    const bool isTarget = std::ranges::any_of(Script::FindVisibleBoxes(objectName), containsFingertip);
    return {.IsTrue = isTarget, .Actual = isTarget ? "the hand points at it" : "the hand points at another object"};
}
const ScriptCondition handOn("hand on NAME", "the tutorial's hand points at the control", CheckHandTarget);
}  // namespace
