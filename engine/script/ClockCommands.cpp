// Test script commands that change the simulated clocks.
#include "engine/App.h"
#include "engine/base/DateTime.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"

namespace {
// Parses a duration such as "25h" or "-3m" and returns seconds.
double ParseDuration(const std::string& text) {
    static const std::map<char, double> secondsPerUnit = {{'s', 1}, {'m', 60}, {'h', 3600}, {'d', 86400}};
    const auto unit = secondsPerUnit.find(text.empty() ? ' ' : text.back());
    const bool hasUnit = unit != secondsPerUnit.end();
    const auto number = hasUnit ? Value(text.substr(0, text.size() - 1)).ToNumber() : std::nullopt;
    if (!number) throw ScriptError{"expected a duration such as +25h or +10m, found " + text};
    return *number * unit->second;
}

void SetClock(ScriptWords& words) {
    const std::string text = words.ReadNextText();
    DateTime time;
    const bool isTime = FromText(text, time);
    const double secondsToAdvance = isTime ? (time - Clock::GetDeviceTime()).TotalSeconds() : ParseDuration(text);
    const bool isInThePast = isTime && secondsToAdvance < 0;
    // Simulated clocks can only advance, so an earlier time needs new clocks.
    if (isInThePast) Clock::StartSimulatedClocks(time);
    else Clock::AdvanceSimulatedClocks(secondsToAdvance);
}
const ScriptCommand setClock(
    "clock TIME|+DURATION",
    "sets the time of the simulated world, or lets it pass: clock 2026-03-01T08:00Z, clock +25h", SetClock,
    ScriptCommand::Always);

const ScriptCommand setDeviceClock(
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
}  // namespace
