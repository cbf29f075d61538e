// The server that runs inside the game if the settings contain no address of a remote server. It starts when the game
// needs it for the first time. Only the main thread calls the functions in this file, except for GetServerTime(), which
// the threads of the server call.
#include "services/web/BuiltInServer.h"

#include <atomic>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "engine/script/Script.h"
#include "framework/UnbiasedTime.h"
#include "server/ServerDatabase.h"
#include "services/web/ServerAddress.h"

namespace {
// The running server, or null. This pointer is never destroyed, because a background task may still send requests while
// the program exits.
std::unique_ptr<Server>& builtInServer = *new std::unique_ptr<Server>();
SimulatedServerFailure simulatedFailure = SimulatedServerFailure::None;

// The time when the device started. The server adds the device's uptime to get the current time, because players can
// change the device's clock but not the uptime.
std::atomic<DateTime> bootTime;

// Sets the clock of the built-in server to the trusted time.
void SynchronizeServerClock() { bootTime = UnbiasedTime::UtcNow().AddSeconds(-Clock::GetDeviceUptime()); }

// Returns the current time for the built-in server. While a test script runs, this is the script's simulated time.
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

// Starts a server. If the database is damaged, renames it and starts with a new one, so that the player can still use
// accounts and seasons.
std::unique_ptr<Server> StartWithUsableDatabase(const ServerSettings& settings) {
    try {
        CheckServerDatabase(settings.Folder);
        return std::make_unique<Server>(settings);
    } catch (const Database::DamagedFileError&) {
        Database::MoveDamagedFileAside(GetDatabasePath(settings.Folder));
    }
    return std::make_unique<Server>(settings);
}

// Starts a server for the current profile. Returns nullptr if there is no profile folder or the start fails.
std::unique_ptr<Server> TryStartServer() {
    const std::string profileFolder = GetProfileFolderOfServer();
    if (profileFolder.empty()) return nullptr;
    const ServerSettings settings = GetBuiltInServerSettings(profileFolder);
    try {
        return StartWithUsableDatabase(settings);
    } catch (const std::exception& exception) {
        LogException("[Server] Cannot start the built-in server", exception);
        return nullptr;
    }
}

// Called if the profile's folder was deleted while the game runs. The server still has the old database file open. So
// copies its content to a new file, and stops the server. The next request starts a server that uses the new file.
const Subscription folderRecreatedListener = On::ProfileFolderRecreated.Listen([] {
    if (!builtInServer) return;
    builtInServer->RecreateDatabaseIfDeleted();
    StopBuiltInServer();
});
}  // namespace

Server* GetOrStartBuiltInServer() {
    SynchronizeServerClock();  // on each call, because a time server may have corrected the clock
    if (!builtInServer) {      // also after a failed start, because the reason may have disappeared
        builtInServer = TryStartServer();
        if (builtInServer) builtInServer->SimulateFailure(simulatedFailure);
    }
    return builtInServer.get();
}

std::string GetBuiltInServerFolder(const std::string& profileFolder) { return profileFolder + "/server"; }

void StopBuiltInServer() {
    // The server finishes its last requests while it is destroyed at the end of this function. `builtInServer` is
    // already null then, so that new requests start another server.
    const std::unique_ptr<Server> stoppingServer = std::move(builtInServer);
}

void SetBuiltInServerFailure(SimulatedServerFailure failure) {
    simulatedFailure = failure;
    if (builtInServer) builtInServer->SimulateFailure(failure);
}
