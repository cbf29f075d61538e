// What scripts demand and wait for, and what they say about time and the scene.
#include "engine/App.h"
#include "engine/base/DateTime.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"

namespace {
// Reads a question and answers it, turned round after `no`.
ScriptAnswer Ask(ScriptWords& words) {
    bool no = words.Take("no");
    ScriptAnswer answer = Script::ReadQuestion(words).Ask(words);
    answer.Holds = answer.Holds != no;
    return answer;
}

const ScriptCommand expect("expect QUESTION", "demands that something is so", [](ScriptWords& words) {
    ScriptAnswer answer = Ask(words);
    if (!answer.Holds) throw ScriptFault{"there was " + answer.Found};
});

void Until(ScriptWords& words) {
    auto ask = [](ScriptWords& question) -> ScriptAnswer {
        try {
            return Ask(question);
        } catch (const ScriptFault& fault) {
            if (!fault.MayCome) throw;
            return {false, fault.What};
        }
    };
    const ScriptWords question = words;
    ScriptAnswer answer = ask(words);
    double limit = words.More() ? words.Number() : 10;
    auto askAgain = [&] {
        ScriptWords again = question;
        return ask(again);
    };
    if (!answer.Holds) answer = Script::Wait(askAgain, limit);
    if (!answer.Holds) throw ScriptFault{"after that time there was " + answer.Found};
}
const ScriptCommand until("until QUESTION [SECONDS]", "lets time pass until something is so, 10 s at most", Until);

const ScriptCommand run(
    "run SECONDS", "lets time pass", [](ScriptWords& words) { Script::Run(words.Number()); }, ScriptCommand::Always);

// "25h", "-3m"
double ReadSeconds(std::string text) {
    if (text.starts_with('+')) text.erase(0, 1);
    static const std::map<char, double> units = {{'s', 1}, {'m', 60}, {'h', 3600}, {'d', 86400}};
    double number;
    auto unit = units.find(text.empty() ? ' ' : text.back());
    if (unit == units.end() || !Value(text.substr(0, text.size() - 1)).ToNumber(number))
        throw ScriptFault{"expected a time like +25h or +10m; there was " + text};
    return number * unit->second;
}

const ScriptCommand clock_(
    "clock MOMENT|+TIME", "sets the world's time, or lets it pass: clock 2026-03-01T08:00Z, clock +25h",
    [](ScriptWords& words) {
        std::string text = words.Text();
        DateTime moment;
        if (!FromText(text, moment)) return Clock::Pass(ReadSeconds(text));
        double ahead = (moment - Clock::Device()).TotalSeconds();
        if (ahead < 0) Clock::Simulate(moment);
        else Clock::Pass(ahead);
    },
    ScriptCommand::Always);

const ScriptCommand deviceClock(
    "clock device +TIME", "turns the device's clock alone, as a player would",
    [](ScriptWords& words) { Clock::TurnDevice(ReadSeconds(words.Text())); }, ScriptCommand::Always);

const ScriptCommand reboot(
    "reboot", "starts the device again, which then knows the time by its own clock alone",
    [](ScriptWords&) {
        if (App::IsRunning()) throw ScriptFault{"the app still runs"};
        Clock::Reboot();
    },
    ScriptCommand::Always);

const ScriptCommand goTo("scene NAME", "goes there at once", [](ScriptWords& words) {
    std::string name = words.Text();
    if (!Scenes::Load(name)) throw ScriptFault{"there is no scene " + name};
    Script::Run(Time::Step);
});
const ScriptQuestion scene("scene NAME", "this scene plays",
                           [](ScriptWords& words) { return words.Comparison()(Scenes::Current()); });

}  // namespace
