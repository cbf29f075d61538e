// Test script commands and conditions for checks, time and scenes.
#include "engine/App.h"
#include "engine/base/DateTime.h"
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

// Waits until a condition is true. Throws a ScriptError after `timeout` seconds. Each evaluation needs its own copy of
// the words, because words can be read only once.
void WaitForCondition(const ScriptWords& conditionWords, double timeout) {
    const auto evaluate = [&conditionWords] {
        ScriptWords unreadWords = conditionWords;
        return ReadAndTryToEvaluate(unreadWords);
    };
    const auto [isTrue, actualValue] = Script::WaitUntil(evaluate, timeout);
    if (!isTrue) throw ScriptError{"timed out, found " + actualValue};
}

void RunUntilCommand(ScriptWords& words) {
    constexpr double defaultTimeout = 10;  // seconds
    const ScriptWords conditionWords = words;
    const bool isAlreadyTrue = ReadAndTryToEvaluate(words).IsTrue;
    const double timeout = words.HasMoreWords() ? words.ReadNextNumber() : defaultTimeout;
    if (!isAlreadyTrue) WaitForCondition(conditionWords, timeout);
}
const ScriptCommand until("until CONDITION [SECONDS]",
                          "waits until the condition is true; fails after 10 s, or the given time", RunUntilCommand);

const ScriptCommand run(
    "run SECONDS", "lets simulated time pass", [](ScriptWords& words) { Script::SimulateGame(words.ReadNextNumber()); },
    ScriptCommand::Always);

// Parses a duration such as "25h" or "-3m" and returns seconds.
double ParseDuration(const std::string& text) {
    static const std::map<char, double> secondsPerUnit = {{'s', 1}, {'m', 60}, {'h', 3600}, {'d', 86400}};
    const auto unit = secondsPerUnit.find(text.empty() ? ' ' : text.back());
    double number;
    const bool isDuration = unit != secondsPerUnit.end() && Value(text.substr(0, text.size() - 1)).ToNumber(number);
    if (!isDuration) throw ScriptError{"expected a duration such as +25h or +10m, found " + text};
    return number * unit->second;
}

void SetClock(ScriptWords& words) {
    const std::string text = words.ReadNextText();
    DateTime time;
    const bool isTime = FromText(text, time);
    const double secondsToAdvance = isTime ? (time - Clock::GetDeviceTime()).TotalSeconds() : ParseDuration(text);
    const bool isInThePast = isTime && secondsToAdvance < 0;
    if (isInThePast) Clock::StartSimulatedClocks(time);
    else Clock::AdvanceSimulatedClocks(secondsToAdvance);
}
const ScriptCommand clock_("clock TIME|+DURATION",
                           "sets the time of the simulated world, or lets it pass: clock 2026-03-01T08:00Z, clock +25h",
                           SetClock, ScriptCommand::Always);

const ScriptCommand deviceClock(
    "clock device +DURATION", "changes only the device's clock, as a player can: clock device -3m",
    [](ScriptWords& words) { Clock::ShiftSimulatedDeviceClock(ParseDuration(words.ReadNextText())); },
    ScriptCommand::Always);

const ScriptCommand reboot(
    "reboot", "restarts the device, which then knows only the time of its own clock",
    [](ScriptWords&) {
        if (App::IsRunning()) throw ScriptError{"the app is still running"};
        Clock::SimulateReboot();
    },
    ScriptCommand::Always);

const ScriptCommand loadScene("scene NAME", "opens a scene", [](ScriptWords& words) {
    std::string name = words.ReadNextText();
    if (!Scenes::Load(name)) throw ScriptError{"there is no scene " + name};
    Script::SimulateGame(Time::Step);
});
const ScriptCondition pause("pause", "game time stands still", [](ScriptWords&) {
    return ScriptResult{Time::IsPaused(), Time::IsPaused() ? "a pause" : "no pause"};
});

const ScriptCondition scene("scene NAME", "this scene is open",
                            [](ScriptWords& words) { return words.ReadComparison()(Scenes::GetCurrentSceneName()); });

}  // namespace
