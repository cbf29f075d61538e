#include "server/Tables.h"

#include <filesystem>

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
    R"(CREATE TABLE IF NOT EXISTS scores (
        Season INTEGER, Account TEXT REFERENCES accounts ON DELETE CASCADE, Score INTEGER, ReachedAt INTEGER,
        PRIMARY KEY (Season, Account)))",
    // So that the best hundred, and who is ahead of somebody, are found without a look at all the others.
    "CREATE INDEX IF NOT EXISTS standings ON scores (Season, Score DESC, ReachedAt, Account)",
    "CREATE INDEX IF NOT EXISTS banned ON accounts (Id) WHERE Ban = 1",
    R"(CREATE TABLE IF NOT EXISTS gifts (Code TEXT PRIMARY KEY, Value TEXT, UsesLeft INTEGER, ExpiresAt INTEGER))",
    R"(CREATE TABLE IF NOT EXISTS redeemed (
        Code TEXT, Account TEXT REFERENCES accounts ON DELETE CASCADE, PRIMARY KEY (Code, Account)))",
    // A device can get new accounts without end. A progress stands here too, as it can go from device to device.
    R"(CREATE TABLE IF NOT EXISTS redeemers (Code TEXT, Device TEXT, PRIMARY KEY (Code, Device)))",
    R"(CREATE TABLE IF NOT EXISTS claims (
        Code TEXT, Account TEXT REFERENCES accounts ON DELETE CASCADE, Claim TEXT, PRIMARY KEY (Code, Account)))",
};

// Earlier versions noted only the account that had used a code. Its devices are those that have it now, or had it
// first.
const char* const RedeemersSoFar = R"(INSERT OR IGNORE INTO redeemers
    SELECT Code, Device FROM redeemed JOIN (SELECT Device, Account FROM devices UNION SELECT Device, Account FROM homes)
    USING (Account))";

// Nor did they mark the copies that they stored. None may be replaced unasked.
const char* const MarksSoFar = R"(INSERT OR IGNORE INTO marks
    SELECT Id, HEX(RANDOMBLOB(12)) FROM accounts WHERE Metadata <> '')";

std::unique_ptr<Database> OpenSound(const std::string& path) {
    auto database = std::make_unique<Database>(path);
    database->Check();
    return database;
}

}  // namespace

std::string TablesFile(const std::string& folder) { return folder + "/server.db"; }

std::unique_ptr<Database> OpenTables(const std::string& folder) {
    std::error_code saidByOpen;
    MakePrivateFolder(folder, saidByOpen);
    std::string path = TablesFile(folder);
    std::unique_ptr<Database> database;
    try {
        database = OpenSound(path);
    } catch (const Database::Damaged& fault) {
        throw Database::Damaged(path + " is damaged; ./play --put-back puts a backup in its place: " + fault.what());
    }
    // A script can kill the game but cannot cut the power, so it need not wait for the disk.
    database->Run(Clock::Simulated() ? "PRAGMA synchronous = OFF" : "PRAGMA synchronous = FULL");
    database->Run("PRAGMA journal_mode = WAL");
    database->Run("PRAGMA foreign_keys = ON");
    Database::Transaction all(*database);
    bool knowsRedeemers = !database->First("SELECT 1 FROM sqlite_master WHERE name = 'redeemers'").IsNull();
    for (const char* table : Tables) database->Run(table);
    if (!knowsRedeemers) database->Run(RedeemersSoFar);
    database->Run(MarksSoFar);
    all.Commit();
    return database;
}

std::string MarkOf(Database& database) {
    const char* const read = "SELECT Mark FROM server";
    Value row = database.First(read);
    if (row.IsNull()) {
        database.Run("INSERT INTO server VALUES (HEX(RANDOMBLOB(12)))");
        row = database.First(read);
    }
    return row.Find("Mark")->ToText();
}

void BackUpTables(const std::string& folder, const std::string& file) {
    if (!fs::exists(TablesFile(folder))) throw std::runtime_error("no server has run in " + folder);
    Database database(TablesFile(folder));
    std::string unfinished = file + ".part";
    fs::remove(unfinished);
    try {
        Database copy(unfinished);
        database.CopyTo(copy);
        copy.Check();
        copy.Run(ServerTable);
        copy.Run("DELETE FROM server");
    } catch (const Database::Damaged& fault) {
        throw Database::Damaged(TablesFile(folder) + " is damaged, so " + file + " stays as it was: " + fault.what());
    }
    fs::rename(unfinished, file);
}

void PutTablesBack(const std::string& folder, const std::string& file) {
    if (!fs::exists(file)) throw std::runtime_error("there is no " + file);
    auto copy = OpenSound(file);
    if (copy->First("SELECT 1 FROM sqlite_master WHERE name = 'accounts'").IsNull())
        throw std::runtime_error(file + " is no backup of a server");
    fs::create_directories(folder);
    try {
        OpenSound(TablesFile(folder));
    } catch (const Database::Damaged&) {
        Database::SetAside(TablesFile(folder));
    }
    Database database(TablesFile(folder));
    copy->CopyTo(database);
}
