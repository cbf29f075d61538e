// The server that runs inside the game if the settings contain no address of a remote server. It starts when the game
// needs it for the first time. Only the main thread calls the functions in this file.
#include "services/web/BuiltInServer.h"

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "engine/script/Script.h"
#include "server/ServerDatabase.h"
#include "services/web/ServerAddress.h"
#include "services/web/ServerClock.h"

namespace {
struct BuiltInServer {
    std::unique_ptr<Server> Instance;  // null if the server is stopped
    SimulatedServerFailure Failure = SimulatedServerFailure::None;
};
// Never destroyed, because a background task may still send requests while the program exits.
BuiltInServer& builtIn = *new BuiltInServer();

// All simulated devices of a test script share the server in the script's folder.
std::string GetProfileFolderOfServer() {
    return Script::Folder.empty() ? Preferences::GetProfileFolder() : Script::Folder;
}

ServerSettings GetBuiltInServerSettings(const std::string& profileFolder) {
    ServerSettings settings = ServerSettings::Load(GetBuiltInServerFolder(profileFolder));
    settings.ApiKey = GetServerApiKey();
    settings.AcceptsTestUsers = true;
    settings.Now = ServerClock::GetTime;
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
        return std::make_unique<Server>(settings);
    }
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
void RecreateDatabaseAndStopServer() {
    if (!builtIn.Instance) return;
    builtIn.Instance->RecreateDatabaseIfDeleted();
    StopBuiltInServer();
}
const Subscription folderRecreatedListener = On::ProfileFolderRecreated.Listen(RecreateDatabaseAndStopServer);
}  // namespace

Server* GetOrStartBuiltInServer() {
    ServerClock::Synchronize();  // on each call, because a time server may have corrected the game's time
    if (!builtIn.Instance) {     // also after a failed start, because the reason may have disappeared
        builtIn.Instance = TryStartServer();
        if (builtIn.Instance) builtIn.Instance->SimulateFailure(builtIn.Failure);
    }
    return builtIn.Instance.get();
}

std::string GetBuiltInServerFolder(const std::string& profileFolder) { return profileFolder + "/server"; }

void StopBuiltInServer() {
    // Removes the server from `builtIn` first, so that new requests start another one.
    std::unique_ptr<Server> stoppingServer = std::move(builtIn.Instance);
    stoppingServer.reset();  // waits until the server has finished its last requests
}

void SetBuiltInServerFailure(SimulatedServerFailure failure) {
    builtIn.Failure = failure;
    if (builtIn.Instance) builtIn.Instance->SimulateFailure(failure);
}
