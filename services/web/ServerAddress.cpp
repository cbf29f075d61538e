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

// The simulated state of the server, as set by test scripts.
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
    } catch (const Database::DamagedFileError&) {
        Database::MoveDamagedFileAside(GetDatabasePath(settings.Folder));
    }
    return new Server(settings);
}

// Makes the built-in server fail as the current test script requires.
void ApplySimulatedFailure() {
    if (builtInServer) builtInServer->SimulateFailure(serverState.Failure);
}

void SetServerState(ScriptWords& words) {
    auto newState = std::ranges::find(ServerStates, words.ReadNextText(), &ServerState::Word);
    if (newState == std::end(ServerStates)) throw ScriptError{"expected on, off, 500, silent, strange, garbage or 204"};
    serverState = *newState;
    ApplySimulatedFailure();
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
    const bool hasBackup = std::filesystem::exists(GetBackupFolder());
    if (hasBackup) RestoreServerDatabase(GetServerFolder(), GetBackupFolder());
    else std::filesystem::remove_all(GetServerFolder());
}
const ScriptCommand backup("server backup", "makes a backup of the server's database", CreateBackup);
const ScriptCommand restore("server putback", "restores the backup; without one, the server loses all data",
                            RestoreBackup);

// Sets the clock of the built-in server to the trusted time.
void SynchronizeServerClock() { bootTime = UnbiasedTime::UtcNow().AddSeconds(-Clock::GetDeviceUptime()); }

// Returns the current time for the built-in server. While a test script runs, this is the script's simulated time. Can
// be called from any thread.
DateTime GetServerTime() {
    const DateTime timeByUptime = bootTime.load().AddSeconds(Clock::GetDeviceUptime());
    return Clock::GetSimulatedTime().value_or(timeByUptime);
}

std::string GetProfileFolderOfServer() {
    return Script::Folder.empty() ? Preferences::GetProfileFolder() : Script::Folder;
}

ServerSettings GetBuiltInServerSettings(const std::string& profileFolder) {
    ServerSettings settings = ServerSettings::Load(GetBuiltInServerFolder(profileFolder));
    settings.ApiKey = GetServerApiKey();
    settings.AcceptsTestUsers = true;
    settings.Now = GetServerTime;
    return settings;
}

// Starts the built-in server. Returns nullptr if it has no folder or cannot start.
Server* StartBuiltInServer() {
    const std::string profileFolder = GetProfileFolderOfServer();
    if (profileFolder.empty()) return nullptr;
    const ServerSettings settings = GetBuiltInServerSettings(profileFolder);
    try {
        return StartServer(settings);
    } catch (const std::exception& exception) {
        LogException("[Server] Cannot start the built-in server", exception);
        return nullptr;
    }
}

Task<HttpResponse> SimulateTimeout(double requestTimeout) {
    const double timeout = requestTimeout > 0 ? requestTimeout : HttpRequest::IdleTimeout;
    co_await RealTimeDelay(timeout);
    co_return HttpResponse{.Error = HttpError::TimedOut};
}

// Sends a request while a test script runs, and simulates the failures that the script has requested. Blocks the main
// thread until the response arrives, so that no simulated time passes. Returns the response in the next step.
Task<HttpResponse> SendRequestDuringTest(HttpRequest request) {
    if (serverState.IsSilent) co_return co_await SimulateTimeout(request.TimeOut);
    HttpResponse response;
    if (serverState.IsUntrusted) response.Error = HttpError::NotTrusted;
    else response = SendHttpRequestAndWait(std::move(request));
    co_await NextFrame();
    co_return response;
}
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
    SynchronizeServerClock();  // on each call, because a time server may have corrected the clock
    if (!builtInServer) {
        builtInServer = StartBuiltInServer();
        ApplySimulatedFailure();
    }
    return builtInServer;
}

std::string GetBuiltInServerFolder(const std::string& profileFolder) { return profileFolder + "/server"; }

void StopBuiltInServer() {
    const Server* stoppedServer = builtInServer;
    builtInServer = nullptr;
    delete stoppedServer;
}

Task<HttpResponse> SendServerRequest(HttpRequest request) {
    const bool isScriptRunning = Clock::GetSimulatedTime().has_value();
    return isScriptRunning ? SendRequestDuringTest(std::move(request)) : SendHttpRequest(std::move(request));
}
