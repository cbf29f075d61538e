#include "engine/device/Preferences.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>
#include <map>
#include <set>

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/device/Database.h"
#include "engine/device/Salvage.h"
#include "engine/device/WriteLog.h"

namespace {
using Entries = std::map<std::string, std::string>;
namespace fs = std::filesystem;

constexpr const char* Table = "CREATE TABLE entries (key TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID";
const std::string DamageKey = "WasDamaged";

std::string path;
Hold locked;                     // for this game alone
std::unique_ptr<Database> file;  // none while it cannot be opened
Entries entries;
std::set<std::string> changed;  // keys, since the last write that succeeded
int together = 0;               // holds that put the next write off
int diesIn = 0;                 // so many writes; 0: never
std::function<void()> death;
bool dead = false;
bool isTrial = false;  // of a copy of the program: nothing is to stay
bool isBehind = false;
Preferences::Trouble trouble = Preferences::Trouble::None;
Hold rival;  // another game's lock, while there shall be one

void ApplyTrouble(Database& to) {
    to.Run(trouble == Preferences::Trouble::Full ? "PRAGMA query_only = ON" : "PRAGMA query_only = OFF");
}

// One game at a time begins, mends and writes a profile: two would overwrite each other.
Hold Lock() {
    int lock = open((path + ".lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    if (lock < 0) throw std::runtime_error("its folder cannot be written to");
    Hold unlocking([lock] { close(lock); });
    if (flock(lock, LOCK_EX | LOCK_NB) != 0) throw std::runtime_error("another game holds it");
    return unlocking;
}

// What this returns is sound.
std::unique_ptr<Database> Connect() {
    if (!fs::exists(path)) throw Database::Damaged("only the log of its last changes is left");
    if (fs::file_size(path) == 0) throw Database::Damaged("it is empty");
    if (WriteLog(path + "-wal").IsSpoiled()) throw Database::Damaged("the log of its last changes is spoiled");

    auto opened = std::make_unique<Database>(path);
    opened->KeepLog(true);  // until nothing need be rescued from it
    opened->Run("PRAGMA busy_timeout = 0");
    ApplyTrouble(*opened);
    // What is deleted becomes zeros, so that nothing is rescued that was gone.
    for (const char* setting :
         {"PRAGMA locking_mode = EXCLUSIVE", "PRAGMA journal_mode = WAL", "PRAGMA synchronous = FULL",
          "PRAGMA secure_delete = ON", "PRAGMA wal_autocheckpoint = 0"})
        opened->Run(setting);
    opened->Check();
    Value table = opened->First("SELECT sql FROM sqlite_schema");
    if (table.IsNull() || table.Find("sql")->ToText() != Table) throw Database::Damaged("it has lost its table");
    Database::Transaction(*opened).Commit();
    opened->KeepLog(false);
    return opened;
}

Entries ReadAll() {
    Entries all;
    file->ForEach("SELECT key, value FROM entries",
                  [&all](const Value& row) { all.emplace(row.Find("key")->ToText(), row.Find("value")->ToText()); });
    return all;
}

// Writes a new file beside the present one. Only when it is whole does it get the name by which TakePlace finds it.
void WriteBeside(const Entries& all) {
    std::string unfinished = path + ".new";
    auto remove = [unfinished] { std::remove(unfinished.c_str()); };
    remove();
    Hold rest(remove);
    {
        Database fresh(unfinished);
        ApplyTrouble(fresh);
        fresh.Run("PRAGMA journal_mode = OFF");
        fresh.Run(Table);
        Database::Transaction whole(fresh);
        for (auto& [key, text] : all) fresh.Run("INSERT INTO entries VALUES (?, ?)", {key, text});
        whole.Commit();
    }
    fs::rename(unfinished, path + ".mended");
}

// Lets that file take the place of the damaged one, which is kept. A start after a crash in between goes on with it.
void TakePlace() {
    if (!fs::exists(path + ".mended")) return;
    Database::SetAside(path);
    fs::rename(path + ".mended", path);
}

// One that is new is whole before it gets its name, so none is ever found half made.
void BeginIfNew() {
    if (fs::exists(path) || fs::exists(path + "-wal")) return;
    WriteBeside({});
    TakePlace();
}

void ConnectOrMend() {
    try {
        file = Connect();
        return;
    } catch (const Database::Damaged& fault) {
        LogError("[Preferences] The file is damaged: " + std::string(fault.what()));
    }
    Entries rescued = Salvage(path);
    rescued[DamageKey] = "1";
    WriteBeside(rescued);
    TakePlace();
    file = Connect();
}

// Somebody has deleted the file, and SQLite would go on writing to one without a name. The player is told, and when he
// tries again a new one begins.
void ReplaceIfGone() {
    if (!file->HasMoved()) return;
    if (!isBehind || fs::exists(path)) throw std::runtime_error("the file is gone");
    fs::create_directories(Preferences::Folder());
    WriteBeside(entries);
    TakePlace();
    file = Connect();
    On::FolderRenewed.Post();
}

// Works a long log into the file and empties it. Were it spoiled while the file is newer, both could not be told apart.
void TakeOverLog() {
    constexpr uintmax_t Long = 4 << 20;  // bytes
    try {
        if (fs::file_size(path + "-wal") >= Long) file->Run("PRAGMA wal_checkpoint(TRUNCATE)");
    } catch (const std::exception& e) {
        LogError(std::string("[Preferences] The log stays until the next write: ") + e.what());
    }
}

void WriteChanges() {
    Database::Transaction all(*file);
    for (auto& key : changed) {
        auto entry = entries.find(key);
        if (entry == entries.end()) file->Run("DELETE FROM entries WHERE key = ?", {key});
        else file->Run("REPLACE INTO entries VALUES (?, ?)", {key, entry->second});
    }
    dead = diesIn > 0 && --diesIn == 0;
    if (dead) return death();
    all.Commit();
    TakeOverLog();
}
}  // namespace

namespace Preferences {

bool Open(const std::string& newPath) {
    Close();
    path = newPath;
    try {
        if (trouble == Trouble::Locked && !rival) rival = Lock();
        locked = Lock();
        TakePlace();
        BeginIfNew();
        ConnectOrMend();
        entries = ReadAll();
        return true;
    } catch (const std::exception& e) {
        LogError("[Preferences] Nothing can be kept: " + path + ": " + e.what());
    }
    file = nullptr;
    locked.Release();
    return false;
}

std::string Folder() { return fs::path(path).parent_path(); }

void Close() {
    file = nullptr;
    locked.Release();
    path.clear();
    entries.clear();
    changed.clear();
    diesIn = 0;
    dead = isBehind = false;
}

bool IsOpen() { return file != nullptr; }
bool WasDamaged() { return Has(DamageKey); }
void ForgetDamage() { Delete(DamageKey); }
bool IsBehind() { return isBehind; }

void Spoil(Trouble with) {
    trouble = with;
    rival.Release();
    if (file) ApplyTrouble(*file);
}

std::string Text(const std::string& key, const std::string& fallback) {
    auto entry = entries.find(key);
    return entry == entries.end() ? fallback : entry->second;
}

double Number(const std::string& key, double fallback) {
    double number;
    return Has(key) && Value(Text(key)).ToNumber(number) ? number : fallback;
}

bool Has(const std::string& key) { return entries.contains(key); }

std::vector<std::string> Keys(const std::string& beginning) {
    std::vector<std::string> keys;
    for (auto entry = entries.lower_bound(beginning); entry != entries.end() && entry->first.starts_with(beginning);
         entry++)
        keys.push_back(entry->first);
    return keys;
}

void Set(const std::string& key, const std::string& text) {
    auto entry = entries.find(key);
    if (entry != entries.end() && entry->second == text) return;
    entries[key] = text;
    changed.insert(key);
}

void Set(const std::string& key, double number) { Set(key, Value(number).ToText()); }

void Delete(const std::string& key) {
    if (entries.erase(key)) changed.insert(key);
}

bool Flush() {
    if (together > 0 || changed.empty() || isTrial) return true;
    if (!file || dead) return false;
    try {
        ReplaceIfGone();
        WriteChanges();
        isBehind = false;
    } catch (const std::exception& e) {
        LogError(std::string("[Preferences] Not written, kept for the next time: ") + e.what());
        isBehind = true;
    }
    if (isBehind || dead) return false;
    changed.clear();
    return true;
}

Hold Together() {
    together++;
    return Hold([] {
        together--;
        Flush();
    });
}

void DieInWrite(int n, std::function<void()> how) {
    diesIn = n;
    death = std::move(how);
}
bool HasDied() { return dead; }
void StopWriting() { isTrial = true; }

}  // namespace Preferences
