#include "engine/device/Preferences.h"

#include <sqlite3.h>

#include <filesystem>
#include <set>

#include "engine/base/Log.h"
#include "engine/base/Value.h"

namespace {
using Entries = std::map<std::string, std::string>;

struct Connection {
    sqlite3* Db = nullptr;

    ~Connection() { sqlite3_close(Db); }

    bool Run(const char* sql) { return sqlite3_exec(Db, sql, nullptr, nullptr, nullptr) == SQLITE_OK; }
    bool IsDamaged() const {
        int fault = sqlite3_errcode(Db);
        return fault == SQLITE_CORRUPT || fault == SQLITE_NOTADB;
    }
};

struct Statement {
    sqlite3_stmt* At = nullptr;

    Statement(sqlite3* db, const char* sql) { sqlite3_prepare_v2(db, sql, -1, &At, nullptr); }
    ~Statement() { sqlite3_finalize(At); }

    void Bind(int place, const std::string& text) {
        sqlite3_bind_text(At, place, text.data(), int(text.size()), SQLITE_STATIC);
    }
    std::string Column(int i) const {
        auto text = reinterpret_cast<const char*>(sqlite3_column_text(At, i));
        return {text ? text : "", size_t(sqlite3_column_bytes(At, i))};
    }
    bool Step() { return sqlite3_step(At) == SQLITE_ROW; }
};

std::string path;
std::unique_ptr<Connection> file;  // none while it cannot be opened
Entries entries;
std::set<std::string> changed;
int together = 0;
int diesIn = 0;
bool dead = false;
bool wasDamaged = false, isBehind = false;
Preferences::Trouble trouble = Preferences::Trouble::None;
std::unique_ptr<Connection> rival;  // that holds the file while it shall be locked

bool ApplyTrouble() {
    return file->Run(trouble == Preferences::Trouble::Full ? "PRAGMA query_only = ON" : "PRAGMA query_only = OFF");
}

// Reads all of them, or up to a spoiled place; then it returns false.
bool Read(const Connection& from, const char* query, Entries& into) {
    Statement all(from.Db, query);
    while (all.Step()) into.emplace(all.Column(0), all.Column(1));
    return sqlite3_errcode(from.Db) == SQLITE_DONE;
}

// The file's entries; nothing if it cannot be read.
std::optional<Entries> Connect() {
    file = std::make_unique<Connection>();
    // Locked for this game alone: two that play one profile would overwrite each other.
    bool opened = sqlite3_open(path.c_str(), &file->Db) == SQLITE_OK && ApplyTrouble() &&
                  file->Run("PRAGMA locking_mode = EXCLUSIVE") && file->Run("PRAGMA journal_mode = WAL") &&
                  file->Run("PRAGMA synchronous = FULL") &&
                  file->Run("CREATE TABLE IF NOT EXISTS entries (key TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID") &&
                  file->Run("BEGIN IMMEDIATE; COMMIT");
    if (!opened) return {};
    Entries read;
    if (!Read(*file, "SELECT key, value FROM entries", read)) return {};
    return read;
}

// Returns its new path.
std::string SetAside() {
    namespace fs = std::filesystem;
    std::string aside = path + ".damaged";
    for (int i = 2; fs::exists(aside); i++) aside = path + ".damaged" + std::to_string(i);
    std::error_code fault;
    fs::rename(path, aside, fault);
    fs::rename(path + "-wal", aside + "-wal", fault);
    LogError("[Preferences] The file is damaged; a new one begins, the old one is kept as " + aside);
    return aside;
}

// What stands before and behind the spoiled place of a damaged file.
Entries Rescue(const std::string& damaged) {
    Connection old;
    Entries rescued;
    if (sqlite3_open(damaged.c_str(), &old.Db) != SQLITE_OK) return rescued;
    Read(old, "SELECT key, value FROM entries ORDER BY key", rescued);
    Read(old, "SELECT key, value FROM entries ORDER BY key DESC", rescued);
    return rescued;
}

bool WriteChanges() {
    if (!file->Run("BEGIN IMMEDIATE")) return false;
    Statement put(file->Db, "REPLACE INTO entries VALUES (?, ?)"), drop(file->Db, "DELETE FROM entries WHERE key = ?");
    for (auto& key : changed) {
        auto entry = entries.find(key);
        Statement& change = entry == entries.end() ? drop : put;
        change.Bind(1, key);
        if (entry != entries.end()) change.Bind(2, entry->second);
        if (sqlite3_step(change.At) != SQLITE_DONE) return false;
        sqlite3_reset(change.At);
    }
    dead = diesIn > 0 && --diesIn == 0;
    return !dead && file->Run("COMMIT");
}
}  // namespace

namespace Preferences {

bool Open(const std::string& newPath) {
    Close();
    path = newPath;
    if (trouble == Trouble::Locked && !rival && Connect()) rival = std::move(file);
    auto read = Connect();
    if (!read && file->IsDamaged()) {
        file = nullptr;
        Entries rescued = Rescue(SetAside());
        wasDamaged = true;
        read = Connect();
        if (read) read = std::move(rescued);
    }
    if (read) {
        entries = std::move(*read);
        if (wasDamaged)
            for (auto& [key, text] : entries) changed.insert(key);
        return true;
    }
    LogError("[Preferences] Nothing can be kept: " + path + ": " + sqlite3_errmsg(file->Db));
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
    isBehind = !WriteChanges();
    if (!isBehind) {
        changed.clear();
        return true;
    }
    if (!dead) LogError(std::string("[Preferences] Not written, kept for the next time: ") + sqlite3_errmsg(file->Db));
    file->Run("ROLLBACK");
    return false;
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
