#include "services/web/ServerAddress.h"

#include <atomic>
#include <filesystem>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "engine/script/Script.h"
#include "framework/Settings.h"
#include "framework/UnbiasedTime.h"
#include "server/Keys.h"
#include "server/Server.h"
#include "server/ServerDatabase.h"

namespace {
constexpr size_t KeyBytes = 16;
const std::string UnreachableAddress = "http://127.0.0.1:0";  // an address where no server can listen

Server* builtInServer = nullptr;  // not destroyed when the program exits, because a background task may still use it

// The time when the device started. The server adds the device's uptime to get the current time, because players can
// change the device's clock but not the uptime.
std::atomic<DateTime> bootTime;

// The simulated state of the server, as set by scripts.
struct ServerState {
    std::string_view Word;
    SimulatedServerFailure Failure = SimulatedServerFailure::None;
    bool IsOff = false, IsSilent = false, IsUntrusted = false;
};
const ServerState ServerStates[] = {
    {.Word = "on"},
    {.Word = "off", .IsOff = true},
    {.Word = "silent", .IsSilent = true},
    {.Word = "strange", .IsUntrusted = true},
    {.Word = "500", .Failure = SimulatedServerFailure::Error},
    {.Word = "garbage", .Failure = SimulatedServerFailure::Garbage},
    {.Word = "204", .Failure = SimulatedServerFailure::NoContent},
};
ServerState serverState = ServerStates[0];

// Starts the server. A damaged database is renamed and replaced by a new one, so that the player can still use accounts
// and seasons.
Server* StartServer(const ServerSettings& settings) {
    try {
        CheckServerDatabase(settings.Folder);
        return new Server(settings);
    } catch (const Database::Damaged&) {
        Database::MoveDamagedFileAside(GetDatabasePath(settings.Folder));
    }
    return new Server(settings);
}

void SetServerState(ScriptWords& words) {
    auto found = std::ranges::find(ServerStates, words.ReadText(), &ServerState::Word);
    if (found == std::end(ServerStates)) throw ScriptError{"expected on, off, 500, silent, strange, garbage or 204"};
    serverState = *found;
    if (builtInServer) builtInServer->SimulateFailure(serverState.Failure);
}
// If the profile's folder was deleted, writes the database again. Then stops the server, because it would continue to
// write to the deleted file.
const Subscription folderRecreatedListener = On::ProfileFolderRecreated.Listen([] {
    if (!builtInServer) return;
    builtInServer->RecreateDatabaseIfDeleted();
    StopBuiltInServer();
});

const ScriptCommand server("server on|off|500|silent|strange|garbage|204",
                           "sets how the game's server behaves; strange: it has an untrusted certificate",
                           SetServerState, ScriptCommand::RepeatedAfterRestart);

std::string GetServerFolder() { return GetBuiltInServerFolder(Script::Folder); }
std::string GetBackupFolder() { return GetServerFolder() + "/backup"; }

void CreateBackup(ScriptWords&) { BackUpServerDatabase(GetServerFolder(), GetBackupFolder()); }
void RestoreBackup(ScriptWords&) {
    StopBuiltInServer();
    if (std::filesystem::exists(GetBackupFolder())) RestoreServerDatabase(GetServerFolder(), GetBackupFolder());
    else std::filesystem::remove_all(GetServerFolder());
}
const ScriptCommand backup("server backup", "makes a backup of the server's database", CreateBackup);
const ScriptCommand restore("server putback", "restores the backup; without one, the server loses all data",
                            RestoreBackup);
}  // namespace

std::string GetServerAddress() {
    if (!UsesBuiltInServer()) return GetUrlSetting("ServerAddress");
    if (serverState.IsOff || !GetOrStartBuiltInServer()) return UnreachableAddress;
    return builtInServer->GetAddress();
}

std::string GetServerApiKey() {
    static const std::string key = Keys::MakeRandomId(KeyBytes);
    return UsesBuiltInServer() ? key : GetSetting("ApiKey");
}

bool UsesBuiltInServer() { return GetSetting("ServerAddress").empty() || Clock::GetSimulatedTime(); }

bool UsesRemoteServer() { return !UsesBuiltInServer() || Clock::GetSimulatedTime(); }

Server* GetOrStartBuiltInServer() {
    // updated on each call, because a time server may have corrected the clock
    bootTime = UnbiasedTime::UtcNow().AddSeconds(-Clock::GetDeviceUptime());
    if (builtInServer) return builtInServer;
    std::string profile = Script::Folder.empty() ? Preferences::GetProfileFolder() : Script::Folder;
    if (profile.empty()) return nullptr;
    auto settings = ServerSettings::Load(GetBuiltInServerFolder(profile));
    settings.ApiKey = GetServerApiKey();
    settings.AcceptsTestUsers = true;
    // Uses the simulated time in scripts. Otherwise uses the device's uptime, which players cannot change.
    settings.Now = [] {
        return Clock::GetSimulatedTime().value_or(bootTime.load().AddSeconds(Clock::GetDeviceUptime()));
    };
    try {
        builtInServer = StartServer(settings);
        builtInServer->SimulateFailure(serverState.Failure);
    } catch (const std::exception& e) {
        LogException("[Server] Cannot start the built-in server", e);
    }
    return builtInServer;
}

std::string GetBuiltInServerFolder(const std::string& profileFolder) { return profileFolder + "/server"; }

void StopBuiltInServer() { delete std::exchange(builtInServer, nullptr); }

Task<HttpResponse> SendServerRequest(HttpRequest request) {
    if (!Clock::GetSimulatedTime()) co_return co_await SendHttpRequest(std::move(request));
    if (serverState.IsSilent) {
        co_await RealTimeDelay(request.TimeOut > 0 ? request.TimeOut : HttpRequest::IdleTimeout);
        co_return HttpResponse{.Error = HttpError::TimedOut};
    }
    HttpResponse response = serverState.IsUntrusted ? HttpResponse{.Error = HttpError::NotTrusted}
                                                    : SendHttpRequestAndWait(std::move(request));
    co_await NextFrame();
    co_return response;
}
