#include "engine/device/Preferences.h"

#include <filesystem>
#include <map>
#include <set>

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/device/Database.h"

namespace {
using Entries = std::map<std::string, std::string>;

std::string path;
std::unique_ptr<Database> file;  // none while it cannot be opened
Entries entries;
std::set<std::string> changed;
int together = 0;
int diesIn = 0;
bool dead = false;
bool wasDamaged = false, isBehind = false;
Preferences::Trouble trouble = Preferences::Trouble::None;
std::unique_ptr<Database> rival;  // that holds the file while it shall be locked

void ApplyTrouble() {
    file->Run(trouble == Preferences::Trouble::Full ? "PRAGMA query_only = ON" : "PRAGMA query_only = OFF");
}

void Read(Database& from, const char* query, Entries& into) {
    from.ForEach(query,
                 [&into](const Value& row) { into.emplace(row.Find("key")->ToText(), row.Find("value")->ToText()); });
}

// Opens the file, and returns what it holds.
Entries Connect() {
    file = std::make_unique<Database>(path);
    file->Run("PRAGMA busy_timeout = 0");
    ApplyTrouble();
    // Locked for this game alone: two that play one profile would overwrite each other.
    for (const char* setting :
         {"PRAGMA locking_mode = EXCLUSIVE", "PRAGMA journal_mode = WAL", "PRAGMA synchronous = FULL",
          "CREATE TABLE IF NOT EXISTS entries (key TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID"})
        file->Run(setting);
    Database::Transaction(*file).Commit();
    Entries read;
    Read(*file, "SELECT key, value FROM entries", read);
    return read;
}

// What stands before and behind the spoiled place of a damaged file.
Entries Rescue(const std::string& damaged) {
    Entries rescued;
    for (const char* query :
         {"SELECT key, value FROM entries ORDER BY key", "SELECT key, value FROM entries ORDER BY key DESC"})
        try {
            Database old(damaged);
            Read(old, query, rescued);
        } catch (const std::exception&) {  // here it is spoiled
        }
    return rescued;
}

Entries ConnectAnyhow() {
    try {
        return Connect();
    } catch (const Database::Damaged&) {
        file = nullptr;
    }
    Entries rescued = Rescue(Database::SetAside(path));
    Connect();
    wasDamaged = true;
    for (auto& [key, text] : rescued) changed.insert(key);
    return rescued;
}

void WriteChanges() {
    Database::Transaction all(*file);
    for (auto& key : changed) {
        auto entry = entries.find(key);
        if (entry == entries.end()) file->Run("DELETE FROM entries WHERE key = ?", {key});
        else file->Run("REPLACE INTO entries VALUES (?, ?)", {key, entry->second});
    }
    dead = diesIn > 0 && --diesIn == 0;
    if (!dead) all.Commit();
}
}  // namespace

namespace Preferences {

bool Open(const std::string& newPath) {
    Close();
    path = newPath;
    try {
        if (trouble == Trouble::Locked && !rival) {
            Connect();
            rival = std::move(file);
        }
        entries = ConnectAnyhow();
        Flush();  // what was rescued from a damaged file
        return true;
    } catch (const std::exception& e) {
        LogError("[Preferences] Nothing can be kept: " + path + ": " + e.what());
    }
    file = nullptr;
    return false;
}

std::string Folder() { return std::filesystem::path(path).parent_path(); }

void Close() {
    file = nullptr;
    path.clear();
    entries.clear();
    changed.clear();
    diesIn = 0;
    dead = wasDamaged = isBehind = false;
}

bool IsOpen() { return file != nullptr; }
bool WasDamaged() { return wasDamaged; }
bool IsBehind() { return isBehind; }

void Spoil(Trouble with) {
    trouble = with;
    rival = nullptr;
    if (file) ApplyTrouble();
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

void Set(const std::string& key, const std::string& text) {
    entries[key] = text;
    changed.insert(key);
}

void Set(const std::string& key, double number) { Set(key, Value(number).ToText()); }

void Delete(const std::string& key) {
    if (entries.erase(key)) changed.insert(key);
}

bool Flush() {
    if (together > 0 || changed.empty()) return true;
    if (!file || dead) return false;
    try {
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

void DieInWrite(int n) { diesIn = n; }
bool HasDied() { return dead; }

}  // namespace Preferences
