// Backups of the server's database.
#include <filesystem>
#include <functional>

#include "server/ServerDatabase.h"

namespace {
namespace fs = std::filesystem;

bool IsDamaged(const std::string& folder) {
    try {
        CheckServerDatabase(folder);
        return false;
    } catch (const Database::DamagedFileError&) {
        return true;
    }
}

// Creates a database in a temporary file beside `file` and returns its path. Deletes the temporary file on failure.
std::string WriteTemporaryFile(const std::string& file, const std::function<void(Database&)>& writeContent) {
    const std::string temporaryFile = file + ".part";
    fs::remove(temporaryFile);
    try {
        Database temporaryDatabase(temporaryFile);
        writeContent(temporaryDatabase);
    } catch (...) {
        fs::remove(temporaryFile);
        throw;
    }
    return temporaryFile;
}

// Replaces the file of a damaged database, and keeps the damaged file under another name.
void ReplaceDamagedFile(const std::string& path, Database& backup) {
    const std::string temporaryFile = WriteTemporaryFile(path, [&](Database& target) { backup.CopyTo(target); });
    Database::MoveDamagedFileAside(path);
    fs::rename(temporaryFile, path);
}

// Replaces the content of an intact database, or creates the database. A running server continues with the new content.
void ReplaceContent(const std::string& path, Database& backup) {
    Database database(path);
    backup.CopyTo(database);
}

// Throws an exception if the file is damaged or was not written by a server.
void CheckBackup(Database& backup, const std::string& backupFile) {
    backup.ThrowIfFileDamaged();
    const bool isServerBackup = HasRow(backup, "SELECT 1 FROM sqlite_master WHERE name = 'accounts'", {});
    if (!isServerBackup) throw std::runtime_error(backupFile + " is not a backup of a server");
}

// Copies the database without its ID, so that a restored database gets a new ID.
void WriteBackup(Database& database, Database& backup) {
    database.CopyTo(backup);
    backup.ThrowIfFileDamaged();
    ResetDatabaseId(backup);
    backup.Query("PRAGMA journal_mode = DELETE");  // allows reading the backup in a read-only folder
}
}  // namespace

void BackUpServerDatabase(const std::string& serverFolder, const std::string& backupFile) {
    const std::string path = GetDatabasePath(serverFolder);
    if (!fs::exists(path)) throw std::runtime_error("there is no server database in " + serverFolder);
    Database database(path);
    try {
        const std::string temporaryFile =
            WriteTemporaryFile(backupFile, [&](Database& backup) { WriteBackup(database, backup); });
        fs::rename(temporaryFile, backupFile);
    } catch (const Database::DamagedFileError& error) {
        throw Database::DamagedFileError(path + " is damaged, so " + backupFile + " was not changed: " + error.what());
    }
}

void RestoreServerDatabase(const std::string& serverFolder, const std::string& backupFile) {
    if (!fs::exists(backupFile)) throw std::runtime_error(backupFile + " does not exist");
    Database backup(backupFile);
    CheckBackup(backup, backupFile);
    fs::create_directories(serverFolder);
    const std::string path = GetDatabasePath(serverFolder);
    if (IsDamaged(serverFolder)) ReplaceDamagedFile(path, backup);
    else ReplaceContent(path, backup);
    // The restored database needs a new ID, so that the game notices that the server may have lost data. Backups
    // contain no ID, but a plain copy of a database does.
    ResetDatabaseId(*OpenServerDatabase(serverFolder));
}
