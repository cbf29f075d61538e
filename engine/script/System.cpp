// Test script commands for the operating system, windows and storage.
#include <filesystem>

#include "engine/App.h"
#include "engine/device/Preferences.h"
#include "engine/script/Script.h"

namespace {
const ScriptCommand background("background", "sends the app to the background",
                               [](ScriptWords&) { App::MoveToBackground(); });
const ScriptCommand minimise("minimise", "minimises the game's window", [](ScriptWords&) { App::Minimise(); });
const ScriptCommand wakeUp("wake up", "wakes the device after sleep, as a laptop that is opened",
                           [](ScriptWords&) { App::HandleDeviceWakeUp(); });
const ScriptCommand foreground("foreground", "brings the app back from the background or a minimised window",
                               [](ScriptWords&) { App::MoveToForeground(); });

const ScriptCommand unfocus("unfocus", "gives the focus to another window", [](ScriptWords&) { App::SetFocus(false); });
const ScriptCommand focus("focus", "gives the focus back to the game's window",
                          [](ScriptWords&) { App::SetFocus(true); });

void SimulateDiskFailure(ScriptWords& words) {
    using enum Preferences::SimulatedFailure;
    static const std::map<std::string, Preferences::SimulatedFailure> failures = {
        {"locked", Locked}, {"full", Full}, {"works", None}};
    auto failure = failures.find(words.ReadNextText());
    if (failure == failures.end()) throw ScriptError{"expected locked, full or works"};
    Preferences::SimulateFailure(failure->second);
}
const ScriptCommand disk(
    "disk locked|full|works",
    "simulates a profile locked by another program at the next start, or a full disk; works: ends both",
    SimulateDiskFailure, ScriptCommand::RepeatedAfterRestart);

const ScriptCommand diskDeleted("disk deleted", "deletes the profile's folder",
                                [](ScriptWords&) { std::filesystem::remove_all(Preferences::GetProfileFolder()); });
}  // namespace
