// Opens and checks the server's database. ServerTables.cpp contains its tables.
#include "server/ServerDatabase.h"

#include <filesystem>
#include <functional>

#include "engine/base/Time.h"
#include "engine/device/DataFolder.h"

namespace {
namespace fs = std::filesystem;

void PrepareDatabase(Database& database) {
    database.Query(AreDurableWritesRequired() ? "PRAGMA synchronous = FULL" : "PRAGMA synchronous = OFF");
    database.Query("PRAGMA journal_mode = WAL");
    database.Query("PRAGMA foreign_keys = ON");
    CreateServerTables(database);
}

// Creates the folder if it does not exist. Ignores errors, because opening a file in the folder then fails with a clear
// message.
void TryCreatePrivateFolder(const std::string& folder) {
    std::error_code ignoredError;
    CreatePrivateFolder(folder, ignoredError);
}

// Calls a function that uses the database at `path`. If the database is damaged, adds the path to the error message.
void CallAndReportDamage(const std::string& path, const std::function<void()>& useDatabase) {
    try {
        useDatabase();
    } catch (const Database::DamagedFileError& error) {
        throw Database::DamagedFileError(path + " is damaged; ./play --put-back restores a backup: " + error.what());
    }
}
}  // namespace

std::string GetDatabasePath(const std::string& serverFolder) { return serverFolder + "/server.db"; }
std::string GetDatabaseLogPath(const std::string& serverFolder) { return GetDatabasePath(serverFolder) + "-wal"; }

std::unique_ptr<Database> OpenServerDatabase(const std::string& serverFolder) {
    TryCreatePrivateFolder(serverFolder);
    const std::string path = GetDatabasePath(serverFolder);
    auto database = std::make_unique<Database>(path);
    CallAndReportDamage(path, [&database] { PrepareDatabase(*database); });
    return database;
}

void CheckServerDatabase(const std::string& serverFolder) {
    const std::string path = GetDatabasePath(serverFolder);
    if (!fs::exists(path)) return;
    CallAndReportDamage(path, [&] { Database(path).ThrowIfFilePagesDamaged(); });
}

bool AreDurableWritesRequired() {
    const bool isControlledByTestScript = Clock::GetSimulatedTime().has_value();
    return !isControlledByTestScript;
}

bool HasRow(Database& database, const char* query, const Value::List& parameters) {
    return !database.QueryFirst(query, parameters).IsNull();
}
