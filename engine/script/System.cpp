// What the device's system does to the app.
#include <filesystem>

#include "engine/App.h"
#include "engine/device/Preferences.h"
#include "engine/script/Script.h"

namespace {
const ScriptCommand background("background", "sends the app behind others",
                               [](ScriptWords&) { App::SetBackground(true); });
const ScriptCommand minimise("minimise", "puts its window away", [](ScriptWords&) { App::Minimise(); });
const ScriptCommand wakeUp("wake up", "the device has slept, as a laptop that was closed",
                           [](ScriptWords&) { App::HandleDeviceWakeUp(); });
const ScriptCommand foreground("foreground", "brings it back", [](ScriptWords&) { App::SetBackground(false); });

const ScriptCommand unfocus("unfocus", "the player turns to another window",
                            [](ScriptWords&) { App::SetFocus(false); });
const ScriptCommand focus("focus", "he comes back to the game's", [](ScriptWords&) { App::SetFocus(true); });

void SpoilDisk(ScriptWords& words) {
    using enum Preferences::SimulatedFailure;
    static const std::map<std::string, Preferences::SimulatedFailure> troubles = {
        {"locked", Locked}, {"full", Full}, {"works", None}};
    auto trouble = troubles.find(words.ReadText());
    if (trouble == troubles.end()) throw ScriptError{"a disk is locked, is full or works"};
    Preferences::SimulateFailure(trouble->second);
}
const ScriptCommand disk("disk locked|full|works",
                         "another program holds the profile at the start; nothing can be written", SpoilDisk,
                         ScriptCommand::Lasting);

const ScriptCommand diskDeleted("disk deleted", "somebody deletes the profile's folder",
                                [](ScriptWords&) { std::filesystem::remove_all(Preferences::GetFolder()); });
}  // namespace
