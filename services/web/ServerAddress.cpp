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
const std::string Nowhere = "http://127.0.0.1:0";  // nobody can listen there

Server* builtIn = nullptr;  // never ends with the program: a worker may still be talking to it

// When the device was started. With it the server's threads know the time that nobody turns: seasons pay rewards.
std::atomic<DateTime> booted;

// What scripts do to it.
struct Condition {
    std::string_view Word;
    SimulatedServerFailure Does = SimulatedServerFailure::None;
    bool IsOff = false, IsSilent = false, IsStrange = false;
};
const Condition Conditions[] = {
    {.Word = "on"},
    {.Word = "off", .IsOff = true},
    {.Word = "silent", .IsSilent = true},
    {.Word = "strange", .IsStrange = true},
    {.Word = "500", .Does = SimulatedServerFailure::Error},
    {.Word = "garbage", .Does = SimulatedServerFailure::Garbage},
    {.Word = "204", .Does = SimulatedServerFailure::NoContent},
};
Condition condition = Conditions[0];

// Damage must not take accounts and seasons away for good.
Server* BeginAnyhow(const ServerSettings& settings) {
    try {
        CheckServerDatabase(settings.Folder);
        return new Server(settings);
    } catch (const Database::Damaged&) {
        Database::MoveDamagedFileAside(GetDatabaseFile(settings.Folder));
    }
    return new Server(settings);
}

void SetCondition(ScriptWords& words) {
    auto found = std::ranges::find(Conditions, words.ReadText(), &Condition::Word);
    if (found == std::end(Conditions))
        throw ScriptError{"the server can be on, off, 500, silent, strange, garbage or 204"};
    condition = *found;
    if (builtIn) builtIn->SimulateFailure(condition.Does);
}
// The running one would go on writing to a file without a name.
const Subscription renewed = On::ProfileFolderRecreated.Listen([] {
    if (!builtIn) return;
    builtIn->RecreateDatabase();
    StopBuiltInServer();
});

const ScriptCommand server("server on|off|500|silent|strange|garbage|204",
                           "sets how the game's server behaves; strange: it has an untrusted certificate", SetCondition,
                           ScriptCommand::Lasting);

std::string Folder() { return GetBuiltInServerFolder(Script::Folder); }
std::string Backup() { return Folder() + "/backup"; }

void BackUp(ScriptWords&) { BackUpServerDatabase(Folder(), Backup()); }
void PutBack(ScriptWords&) {
    StopBuiltInServer();
    if (std::filesystem::exists(Backup())) RestoreServerDatabase(Folder(), Backup());
    else std::filesystem::remove_all(Folder());
}
const ScriptCommand backup("server backup", "makes a backup of the server's database", BackUp);
const ScriptCommand putBack("server putback", "restores the backup; without one, the server loses all data", PutBack);
}  // namespace

std::string GetServerAddress() {
    if (!UsesBuiltInServer()) return GetUrlSetting("ServerAddress");
    if (condition.IsOff || !FindBuiltInServer()) return Nowhere;
    return builtIn->GetAddress();
}

std::string GetServerKey() {
    static const std::string own = Keys::MakeRandomId(KeyBytes);
    return UsesBuiltInServer() ? own : GetSetting("ApiKey");
}

bool UsesBuiltInServer() { return GetSetting("ServerAddress").empty() || Clock::GetSimulatedTime(); }

bool UsesRemoteServer() { return !UsesBuiltInServer() || Clock::GetSimulatedTime(); }

Server* FindBuiltInServer() {
    booted = UnbiasedTime::UtcNow().AddSeconds(-Clock::GetUptime());  // a time server may have set it right by now
    if (builtIn) return builtIn;
    std::string profile = Script::Folder.empty() ? Preferences::GetFolder() : Script::Folder;
    if (profile.empty()) return nullptr;
    auto settings = ServerSettings::Load(GetBuiltInServerFolder(profile));
    settings.ApiKey = GetServerKey();
    settings.AcceptsTestUsers = true;
    // In a script it stands for one that several devices share.
    settings.Now = [] { return Clock::GetSimulatedTime().value_or(booted.load().AddSeconds(Clock::GetUptime())); };
    try {
        builtIn = BeginAnyhow(settings);
        builtIn->SimulateFailure(condition.Does);
    } catch (const std::exception& e) {
        LogException("[Server] It cannot start", e);
    }
    return builtIn;
}

std::string GetBuiltInServerFolder(const std::string& profile) { return profile + "/server"; }

void StopBuiltInServer() { delete std::exchange(builtIn, nullptr); }

Task<HttpResponse> SendServerRequest(HttpRequest request) {
    if (!Clock::GetSimulatedTime()) co_return co_await SendHttpRequest(std::move(request));
    if (condition.IsSilent) {
        co_await RealDelay(request.TimeOut > 0 ? request.TimeOut : HttpRequest::StallLimit);
        co_return HttpResponse{.Error = HttpError::TimedOut};
    }
    HttpResponse answer =
        condition.IsStrange ? HttpResponse{.Error = HttpError::NotTrusted} : SendHttpRequestAndWait(std::move(request));
    co_await NextFrame();
    co_return answer;
}
