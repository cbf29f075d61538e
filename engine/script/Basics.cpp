// Test script commands that check conditions, let time pass and open scenes.
#include "engine/base/Time.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"

namespace {
// Reads and evaluates a condition. The word `no` before it inverts the result.
ScriptResult ReadAndEvaluate(ScriptWords& words) {
    bool isInverted = words.TrySkipWord("no");
    ScriptResult result = Script::ReadCondition(words).Evaluate(words);
    result.IsTrue = result.IsTrue != isInverted;
    return result;
}

const ScriptCommand expect("expect CONDITION", "fails if the condition is false", [](ScriptWords& words) {
    ScriptResult result = ReadAndEvaluate(words);
    if (!result.IsTrue) throw ScriptError{"found " + result.Actual};
});

// Like ReadAndEvaluate(), but returns false if an object in the condition is not visible yet, so that `until` can wait
// for this object.
ScriptResult ReadAndTryToEvaluate(ScriptWords& words) {
    try {
        return ReadAndEvaluate(words);
    } catch (const ScriptError& error) {
        if (!error.IsTemporary) throw;
        return {false, error.Message};
    }
}

// Reads a condition and an optional timeout, and waits until the condition is true. Only the condition itself knows how
// many words belong to it. So this function evaluates the condition once to find the timeout behind it.
void WaitForCondition(ScriptWords& words) {
    constexpr double defaultTimeout = 10;  // seconds
    const ScriptWords conditionWords = words;
    const bool isAlreadyTrue = ReadAndTryToEvaluate(words).IsTrue;
    const double timeout = words.HasMoreWords() ? words.ReadNextNumber() : defaultTimeout;
    if (isAlreadyTrue) return;
    const auto evaluateAgain = [&conditionWords] {
        ScriptWords unreadWords = conditionWords;  // each evaluation reads the words
        return ReadAndTryToEvaluate(unreadWords);
    };
    const auto [isTrue, actualValue] = Script::WaitUntil(evaluateAgain, timeout);
    if (!isTrue) throw ScriptError{"timed out, found " + actualValue};
}
const ScriptCommand until("until CONDITION [SECONDS]",
                          "waits until the condition is true; fails after 10 s, or the given time", WaitForCondition);

const ScriptCommand run(
    "run SECONDS", "lets simulated time pass", [](ScriptWords& words) { Script::SimulateGame(words.ReadNextNumber()); },
    ScriptCommand::Always);

const ScriptCommand loadScene("scene NAME", "opens a scene", [](ScriptWords& words) {
    std::string name = words.ReadNextText();
    if (!Scenes::Load(name)) throw ScriptError{"there is no scene " + name};
    Script::SimulateGame(Time::Step);
});
const ScriptCondition pause("pause", "game time stands still", [](ScriptWords&) {
    return ScriptResult{Time::IsPaused(), Time::IsPaused() ? "a pause" : "no pause"};
});

const ScriptCondition scene("scene NAME", "this scene is open", [](ScriptWords& words) {
    return words.ReadComparison().Check(Scenes::GetCurrentSceneName());
});

}  // namespace
