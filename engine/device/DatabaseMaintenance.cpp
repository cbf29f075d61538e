// Checks database files for damage, renames damaged ones, and copies the content of databases.
#include <sqlite3.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/device/Database.h"

namespace {
// Returns "PATH.damaged", or a name such as "PATH.damaged2" if this file already exists.
std::string GetUnusedDamagedPath(const std::string& path) {
    std::string unusedPath = path + ".damaged";
    for (int number = 2; std::filesystem::exists(unusedPath); number++)
        unusedPath = path + ".damaged" + std::to_string(number);
    return unusedPath;
}
}  // namespace

void Database::MoveDamagedFileAside(const std::string& path) {
    namespace fs = std::filesystem;
    const bool hasDatabaseFile = fs::exists(path);
    const bool hasLogFile = fs::exists(path + LogSuffix);
    if (!hasDatabaseFile && !hasLogFile) return;

    const std::string newPath = GetUnusedDamagedPath(path);
    // Rename the log files first. Otherwise, SQLite would apply them to a new database with the old name.
    std::error_code ignoredError;
    fs::rename(path + LogSuffix, newPath + LogSuffix, ignoredError);
    fs::rename(path + LogIndexSuffix, newPath + LogIndexSuffix, ignoredError);
    if (hasDatabaseFile) fs::rename(path, newPath);
    LogError("[Database] Renamed the damaged file to " + newPath);
}

void Database::ThrowIfFileDamaged() {
    RunIntegrityCheck("SELECT integrity_check AS Found FROM pragma_integrity_check(1)");
}
void Database::ThrowIfFilePagesDamaged() {
    RunIntegrityCheck("SELECT quick_check AS Found FROM pragma_quick_check(1)");
}

void Database::RunIntegrityCheck(const char* sql) {
    std::string result = QueryFirst(sql).FindMember("Found")->ToText();
    if (result != "ok") throw DamagedFileError(result);
    // A damaged header can claim that the file needs a later version of SQLite and is therefore read-only.
    const char* path = sqlite3_db_filename(file, "main");
    if (sqlite3_db_readonly(file, "main") && access(path, W_OK) == 0) throw DamagedFileError("the file is read-only");
}

void Database::CheckpointWriteAheadLog() {
    Query("SELECT 1 FROM sqlite_master");  // SQLite opens the log at the first read
    sqlite3_busy_timeout(file, 0);         // never block the caller
    // A passive checkpoint copies as much of the log as possible while other connections use it. Only when everything
    // has been copied can a second checkpoint empty the log.
    int logFrames = 0, copiedFrames = 0;
    sqlite3_wal_checkpoint_v2(file, nullptr, SQLITE_CHECKPOINT_PASSIVE, &logFrames, &copiedFrames);
    const bool isCompletelyCopied = copiedFrames == logFrames;
    if (isCompletelyCopied) sqlite3_wal_checkpoint_v2(file, nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr);
    sqlite3_busy_timeout(file, BusyTimeoutMilliseconds);
}

void Database::CopyTo(Database& target) {
    sqlite3_backup* backup = sqlite3_backup_init(target.file, "main", file, "main");
    if (backup) sqlite3_backup_step(backup, -1);  // copies all pages
    if (!backup || sqlite3_backup_finish(backup) != SQLITE_OK) target.ThrowLastError("the database cannot be copied: ");
}
