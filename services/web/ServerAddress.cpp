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
#include "server/Tables.h"

namespace {
constexpr size_t KeyBytes = 16;
const std::string Nowhere = "http://127.0.0.1:0";  // nobody can listen there

Server* builtIn = nullptr;  // never ends with the program: a worker may still be talking to it

// When the device was started. With it the server's threads know the time that nobody turns: seasons pay rewards.
std::atomic<DateTime> booted;

// What scripts do to it.
struct Condition {
    std::string_view Word;
    Mischief Does = Mischief::None;
    bool IsOff = false, IsSilent = false, IsStrange = false;
};
const Condition Conditions[] = {
    {.Word = "on"},
    {.Word = "off", .IsOff = true},
    {.Word = "silent", .IsSilent = true},
    {.Word = "strange", .IsStrange = true},
    {.Word = "500", .Does = Mischief::Error},
    {.Word = "garbage", .Does = Mischief::Garbage},
    {.Word = "204", .Does = Mischief::NoContent},
};
Condition condition = Conditions[0];

// Damage must not take accounts and seasons away for good.
Server* BeginAnyhow(const ServerSettings& settings) {
    try {
        CheckTables(settings.Folder);
        return new Server(settings);
    } catch (const Database::Damaged&) {
        Database::SetAside(TablesFile(settings.Folder));
    }
    return new Server(settings);
}

void SetCondition(ScriptWords& words) {
    auto found = std::ranges::find(Conditions, words.Text(), &Condition::Word);
    if (found == std::end(Conditions))
        throw ScriptFault{"the server can be on, off, 500, silent, strange, garbage or 204"};
    condition = *found;
    if (builtIn) builtIn->Misbehave(condition.Does);
}
// The running one would go on writing to a file without a name.
const Subscription renewed = On::FolderRenewed.Listen([] {
    if (!builtIn) return;
    builtIn->WriteAnew();
    StopBuiltInServer();
});

const ScriptCommand server("server on|off|500|silent|strange|garbage|204",
                           "how the game's server behaves from now on; nobody trusts a strange one", SetCondition,
                           ScriptCommand::Lasting);

std::string Folder() { return BuiltInServerFolder(Script::Folder); }
std::string Backup() { return Folder() + "/backup"; }

void BackUp(ScriptWords&) { BackUpTables(Folder(), Backup()); }
void PutBack(ScriptWords&) {
    StopBuiltInServer();
    if (std::filesystem::exists(Backup())) PutTablesBack(Folder(), Backup());
    else std::filesystem::remove_all(Folder());
}
const ScriptCommand backup("server backup", "copies the database of the game's server", BackUp);
const ScriptCommand putBack("server putback", "puts that copy back; without one, the server has lost everything",
                            PutBack);
}  // namespace

std::string ServerAddress() {
    if (!IsServerBuiltIn()) return AddressSetting("ServerAddress");
    if (condition.IsOff || !BuiltInServer()) return Nowhere;
    return builtIn->Address();
}

std::string ServerKey() {
    static const std::string own = Keys::Random(KeyBytes);
    return IsServerBuiltIn() ? own : Setting("ApiKey");
}

bool IsServerBuiltIn() { return Setting("ServerAddress").empty() || Clock::Simulated(); }

bool IsServerElsewhere() { return !IsServerBuiltIn() || Clock::Simulated(); }

Server* BuiltInServer() {
    booted = UnbiasedTime::UtcNow().AddSeconds(-Clock::Uptime());  // a time server may have set it right by now
    if (builtIn) return builtIn;
    std::string profile = Script::Folder.empty() ? Preferences::Folder() : Script::Folder;
    if (profile.empty()) return nullptr;
    auto settings = ServerSettings::Read(BuiltInServerFolder(profile));
    settings.ApiKey = ServerKey();
    settings.AcceptsTestPersons = true;
    // In a script it stands for one that several devices share.
    settings.Now = [] { return Clock::Simulated().value_or(booted.load().AddSeconds(Clock::Uptime())); };
    try {
        builtIn = BeginAnyhow(settings);
        builtIn->Misbehave(condition.Does);
    } catch (const std::exception& e) {
        LogException("[Server] It cannot start", e);
    }
    return builtIn;
}

std::string BuiltInServerFolder(const std::string& profile) { return profile + "/server"; }

void StopBuiltInServer() { delete std::exchange(builtIn, nullptr); }

Task<HttpAnswer> Transfer(HttpRequest request) {
    if (!Clock::Simulated()) co_return co_await Send(std::move(request));
    if (condition.IsSilent) {
        co_await RealDelay(request.TimeOut > 0 ? request.TimeOut : HttpRequest::StallLimit);
        co_return HttpAnswer{.Fault = HttpFault::TimedOut};
    }
    HttpAnswer answer = condition.IsStrange ? HttpAnswer{.Fault = HttpFault::NotTrusted} : Fetch(std::move(request));
    co_await NextFrame();
    co_return answer;
}
