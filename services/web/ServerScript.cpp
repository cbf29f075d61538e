// Script commands that simulate failures of the game's server, and that back up and restore its database.
#include "services/web/ServerScript.h"

#include <filesystem>

#include "engine/script/Script.h"
#include "server/ServerDatabase.h"
#include "services/web/BuiltInServer.h"

namespace {
SimulatedConnection connection;

void SetServerState(ScriptWords& words) {
    struct State {
        SimulatedConnection Connection;
        SimulatedServerFailure Failure = SimulatedServerFailure::None;
    };
    static const std::map<std::string, State, std::less<>> states = {
        {"on", {}},
        {"off", {.Connection = {.IsOff = true}}},
        {"silent", {.Connection = {.IsSilent = true}}},
        {"strange", {.Connection = {.IsUntrusted = true}}},
        {"500", {.Failure = SimulatedServerFailure::Error}},
        {"garbage", {.Failure = SimulatedServerFailure::Garbage}},
        {"204", {.Failure = SimulatedServerFailure::NoContent}},
    };
    const auto state = states.find(words.ReadNextText());
    if (state == states.end()) throw ScriptError{"expected on, off, 500, silent, strange, garbage or 204"};
    connection = state->second.Connection;
    SetBuiltInServerFailure(state->second.Failure);
}
const ScriptCommand server("server on|off|500|silent|strange|garbage|204",
                           "sets how the game's server behaves; strange: it has an untrusted certificate",
                           SetServerState, ScriptCommand::RepeatedAfterRestart);

std::string GetServerFolder() { return GetBuiltInServerFolder(Script::Folder); }
std::string GetBackupFolder() { return GetServerFolder() + "/backup"; }

void CreateBackup(ScriptWords&) { BackUpServerDatabase(GetServerFolder(), GetBackupFolder()); }
void RestoreBackup(ScriptWords&) {
    StopBuiltInServer();
    const bool hasBackup = std::filesystem::exists(GetBackupFolder());
    if (hasBackup) RestoreServerDatabase(GetServerFolder(), GetBackupFolder());
    else std::filesystem::remove_all(GetServerFolder());
}
const ScriptCommand backup("server backup", "makes a backup of the server's database", CreateBackup);
const ScriptCommand restore("server putback", "restores the backup; without one, the server loses all data",
                            RestoreBackup);
}  // namespace

const SimulatedConnection& GetSimulatedConnection() { return connection; }
