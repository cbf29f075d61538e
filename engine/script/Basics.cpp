// What scripts demand and wait for, and what they say about time and the scene.
#include "engine/App.h"
#include "engine/base/DateTime.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"

namespace {
// Reads a question and answers it, turned round after `no`.
ScriptResult Ask(ScriptWords& words) {
    bool no = words.SkipWord("no");
    ScriptResult answer = Script::ReadCondition(words).Evaluate(words);
    answer.IsTrue = answer.IsTrue != no;
    return answer;
}

const ScriptCommand expect("expect CONDITION", "fails if the condition is false", [](ScriptWords& words) {
    ScriptResult answer = Ask(words);
    if (!answer.IsTrue) throw ScriptError{"there was " + answer.Actual};
});

void Until(ScriptWords& words) {
    auto ask = [](ScriptWords& question) -> ScriptResult {
        try {
            return Ask(question);
        } catch (const ScriptError& fault) {
            if (!fault.MayChange) throw;
            return {false, fault.Message};
        }
    };
    const ScriptWords question = words;
    ScriptResult answer = ask(words);
    double limit = words.HasMore() ? words.ReadNumber() : 10;
    auto askAgain = [&] {
        ScriptWords again = question;
        return ask(again);
    };
    if (!answer.IsTrue) answer = Script::WaitUntil(askAgain, limit);
    if (!answer.IsTrue) throw ScriptError{"after that time there was " + answer.Actual};
}
const ScriptCommand until("until CONDITION [SECONDS]",
                          "waits until the condition is true; fails after 10 s, or the given time", Until);

const ScriptCommand run(
    "run SECONDS", "lets simulated time pass", [](ScriptWords& words) { Script::RunFor(words.ReadNumber()); },
    ScriptCommand::Always);

// "25h", "-3m"
double ReadSeconds(std::string text) {
    if (text.starts_with('+')) text.erase(0, 1);
    static const std::map<char, double> units = {{'s', 1}, {'m', 60}, {'h', 3600}, {'d', 86400}};
    double number;
    auto unit = units.find(text.empty() ? ' ' : text.back());
    if (unit == units.end() || !Value(text.substr(0, text.size() - 1)).ToNumber(number))
        throw ScriptError{"expected a time like +25h or +10m; there was " + text};
    return number * unit->second;
}

const ScriptCommand clock_(
    "clock TIME|+DURATION",
    "sets the time of the simulated world, or lets it pass: clock 2026-03-01T08:00Z, clock +25h",
    [](ScriptWords& words) {
        std::string text = words.ReadText();
        DateTime moment;
        if (!FromText(text, moment)) return Clock::AdvanceSimulation(ReadSeconds(text));
        double ahead = (moment - Clock::GetDeviceTime()).TotalSeconds();
        if (ahead < 0) Clock::StartSimulation(moment);
        else Clock::AdvanceSimulation(ahead);
    },
    ScriptCommand::Always);

const ScriptCommand deviceClock(
    "clock device +DURATION", "changes only the device's clock, as a player can: clock device -3m",
    [](ScriptWords& words) { Clock::ShiftDeviceClock(ReadSeconds(words.ReadText())); }, ScriptCommand::Always);

const ScriptCommand reboot(
    "reboot", "restarts the device, which then knows only the time of its own clock",
    [](ScriptWords&) {
        if (App::IsRunning()) throw ScriptError{"the app still runs"};
        Clock::SimulateReboot();
    },
    ScriptCommand::Always);

const ScriptCommand goTo("scene NAME", "opens a scene", [](ScriptWords& words) {
    std::string name = words.ReadText();
    if (!Scenes::Load(name)) throw ScriptError{"there is no scene " + name};
    Script::RunFor(Time::Step);
});
const ScriptCondition scene("scene NAME", "this scene is open",
                            [](ScriptWords& words) { return words.ReadComparison()(Scenes::GetCurrent()); });

}  // namespace
