#include "server/ServerDatabase.h"

#include <filesystem>
#include <functional>

#include "engine/base/Time.h"
#include "engine/device/DataFolder.h"

namespace {
namespace fs = std::filesystem;

// Its one row is missing in every backup: whoever serves what was put back draws a new mark.
const char* const ServerTable = "CREATE TABLE IF NOT EXISTS server (Mark TEXT)";

const char* const Tables[] = {
    ServerTable,
    R"(CREATE TABLE IF NOT EXISTS accounts (
        Id TEXT PRIMARY KEY, GoogleId TEXT UNIQUE, AppleId TEXT UNIQUE, FacebookId TEXT UNIQUE,
        Name TEXT DEFAULT '', Avatar TEXT DEFAULT '', Ban INTEGER DEFAULT 0, SaveVersion INTEGER DEFAULT 0,
        AppVersion TEXT DEFAULT '', CreatedAt TEXT, UpdatedAt TEXT, Metadata TEXT DEFAULT ''))",
    R"(CREATE TABLE IF NOT EXISTS devices (
        Device TEXT PRIMARY KEY, Account TEXT REFERENCES accounts ON DELETE CASCADE, Token TEXT UNIQUE))",
    // The account that a device had by itself before it joined another one.
    R"(CREATE TABLE IF NOT EXISTS homes (
        Device TEXT PRIMARY KEY, Account TEXT REFERENCES accounts ON DELETE CASCADE))",
    // Those of banned players who have deleted their accounts.
    "CREATE TABLE IF NOT EXISTS banned_devices (Device TEXT PRIMARY KEY)",
    // What tells an account's cloud copy from every other, also when an older database was put back.
    R"(CREATE TABLE IF NOT EXISTS marks (
        Account TEXT PRIMARY KEY REFERENCES accounts ON DELETE CASCADE, SaveMark TEXT))",
    // A season is known by its start.
    R"(CREATE TABLE IF NOT EXISTS scores (
        Season INTEGER, Account TEXT REFERENCES accounts ON DELETE CASCADE, Score INTEGER, ReachedAt INTEGER,
        PRIMARY KEY (Season, Account)))",
    "CREATE INDEX IF NOT EXISTS standings ON scores (Season, Score DESC, ReachedAt, Account)",
    // How many players of a season have each score, and how many any of a thousand: from these a place is counted.
    R"(CREATE TABLE IF NOT EXISTS crowds (Season INTEGER, Width INTEGER, Step INTEGER, Players INTEGER,
        PRIMARY KEY (Season, Width, Step)) WITHOUT ROWID)",
    R"(CREATE TRIGGER IF NOT EXISTS joins AFTER INSERT ON scores BEGIN
        INSERT INTO crowds VALUES (new.Season, 1, new.Score, 1), (new.Season, 1000, new.Score / 1000, 1)
            ON CONFLICT DO UPDATE SET Players = Players + 1; END)",
    R"(CREATE TRIGGER IF NOT EXISTS leaves AFTER DELETE ON scores BEGIN
        UPDATE crowds SET Players = Players - 1 WHERE Season = old.Season AND Width = 1 AND Step = old.Score;
        UPDATE crowds SET Players = Players - 1 WHERE Season = old.Season AND Width = 1000 AND Step = old.Score / 1000;
        END)",
    R"(CREATE TRIGGER IF NOT EXISTS is_banned AFTER UPDATE OF Ban ON accounts WHEN new.Ban = 1 BEGIN
        DELETE FROM scores WHERE Account = new.Id; END)",
    // One code, whether it is typed in small letters or capitals.
    R"(CREATE TABLE IF NOT EXISTS gifts (
        Code TEXT PRIMARY KEY COLLATE NOCASE, Value TEXT, UsesLeft INTEGER, ExpiresAt INTEGER))",
    // Accounts, devices and progresses: a device can get new accounts without end, and a progress can go from device to
    // device. Beside them each claim with which a code was redeemed.
    "CREATE TABLE IF NOT EXISTS gifted (Code TEXT, Who TEXT, PRIMARY KEY (Code, Who))",
    // What belongs to one account is found without a look at the others.
    "CREATE INDEX IF NOT EXISTS devices_of ON devices (Account)",
    "CREATE INDEX IF NOT EXISTS homes_of ON homes (Account)",
    "CREATE INDEX IF NOT EXISTS scores_of ON scores (Account)",
};

void AddTables(Database& database) {
    Database::Transaction all(database);
    for (const char* table : Tables) database.Query(table);
    all.Commit();
}

void NamingFile(const std::string& path, const std::function<void()>& use) {
    try {
        use();
    } catch (const Database::Damaged& fault) {
        throw Database::Damaged(path + " is damaged; ./play --put-back puts a backup in its place: " + fault.what());
    }
}

bool IsDamaged(const std::string& folder) {
    try {
        CheckServerDatabase(folder);
        return false;
    } catch (const Database::Damaged&) {
        return true;
    }
}

// Writes a database beside that file, and returns where: it can take the file's place as a whole. Nothing is left of
// one that fails, as the disk may be full.
std::string WriteBeside(const std::string& file, const std::function<void(Database&)>& write) {
    std::string path = file + ".part";
    fs::remove(path);
    try {
        Database beside(path);
        write(beside);
    } catch (...) {
        fs::remove(path);
        throw;
    }
    return path;
}
}  // namespace

std::string GetDatabaseFile(const std::string& folder) { return folder + "/server.db"; }
std::string GetDatabaseLogFile(const std::string& folder) { return GetDatabaseFile(folder) + "-wal"; }

std::unique_ptr<Database> OpenServerDatabase(const std::string& folder) {
    std::error_code saidByOpen;
    CreatePrivateFolder(folder, saidByOpen);
    std::string path = GetDatabaseFile(folder);
    auto database = std::make_unique<Database>(path);
    NamingFile(path, [&] {
        // A script can kill the game but cannot cut the power, so it need not wait for the disk.
        database->Query(Clock::GetSimulatedTime() ? "PRAGMA synchronous = OFF" : "PRAGMA synchronous = FULL");
        database->Query("PRAGMA journal_mode = WAL");
        database->Query("PRAGMA foreign_keys = ON");
        AddTables(*database);
    });
    return database;
}

void CheckServerDatabase(const std::string& folder) {
    std::string path = GetDatabaseFile(folder);
    if (fs::exists(path)) NamingFile(path, [&] { Database(path).CheckPageIntegrity(); });
}

std::string GetDatabaseMark(Database& database) {
    const char* const read = "SELECT Mark FROM server";
    Value row = database.QueryFirst(read);
    if (row.IsNull()) {
        database.Query("INSERT INTO server VALUES (HEX(RANDOMBLOB(12)))");
        row = database.QueryFirst(read);
    }
    return row.Find("Mark")->ToText();
}

void BackUpServerDatabase(const std::string& folder, const std::string& file) {
    if (!fs::exists(GetDatabaseFile(folder))) throw std::runtime_error("no server has run in " + folder);
    Database database(GetDatabaseFile(folder));
    try {
        std::string whole = WriteBeside(file, [&](Database& copy) {
            database.CopyTo(copy);
            copy.CheckIntegrity();
            copy.Query(ServerTable);
            copy.Query("DELETE FROM server");
            copy.Query("PRAGMA journal_mode = DELETE");  // it can be read where nothing can be written
        });
        fs::rename(whole, file);
    } catch (const Database::Damaged& fault) {
        throw Database::Damaged(GetDatabaseFile(folder) + " is damaged, so " + file +
                                " stays as it was: " + fault.what());
    }
}

void RestoreServerDatabase(const std::string& folder, const std::string& file) {
    if (!fs::exists(file)) throw std::runtime_error("there is no " + file);
    Database copy(file);
    copy.CheckIntegrity();
    if (copy.QueryFirst("SELECT 1 FROM sqlite_master WHERE name = 'accounts'").IsNull())
        throw std::runtime_error(file + " is no backup of a server");
    fs::create_directories(folder);
    std::string path = GetDatabaseFile(folder);
    if (IsDamaged(folder)) {
        std::string whole = WriteBeside(path, [&](Database& anew) { copy.CopyTo(anew); });
        Database::MoveDamagedFileAside(path);
        fs::rename(whole, path);
    } else {
        Database database(path);
        copy.CopyTo(database);
    }
    OpenServerDatabase(folder)->Query("DELETE FROM server");  // the file may be a plain copy, which has its mark still
}
