// Wraps SQLite. Distinguishes damaged files from other errors, because the game replaces or repairs damaged files.
#include "engine/device/Database.h"

#include <sqlite3.h>
#include <unistd.h>

#include <filesystem>
#include <memory>

#include "engine/base/Log.h"

namespace {
constexpr int BusyTimeoutMilliseconds = 5000;  // how long to wait for another program that writes to the file

// SQLite stores the latest changes in a log beside the database, and an index of this log.
constexpr const char *LogSuffix = "-wal", *LogIndexSuffix = "-shm";

void Bind(sqlite3_stmt* statement, int index, const Value& value) {
    int result = SQLITE_OK;
    if (auto* text = value.AsText())
        result = sqlite3_bind_text(statement, index, text->data(), int(text->size()), nullptr);
    else if (const auto integer = value.ToInteger()) result = sqlite3_bind_int64(statement, index, *integer);
    else if (!value.IsNull()) throw std::invalid_argument("SQL parameters must be texts or integers");
    if (result != SQLITE_OK) throw std::invalid_argument("the SQL statement has too few parameters");
}

Value GetColumnValue(sqlite3_stmt* statement, int column) {
    int type = sqlite3_column_type(statement, column);
    if (type == SQLITE_NULL) return {};
    if (type == SQLITE_INTEGER) return int64_t(sqlite3_column_int64(statement, column));
    auto text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
    return std::string(text ? text : "", size_t(sqlite3_column_bytes(statement, column)));
}

// Denies other users access to the database and its log files.
void DenyAccessToOthers(const std::string& path) {
    namespace fs = std::filesystem;
    std::error_code ignoredError;
    for (const char* suffix : {"", LogSuffix, LogIndexSuffix})
        fs::permissions(path + suffix, fs::perms::owner_read | fs::perms::owner_write, ignoredError);
}

Value GetRow(sqlite3_stmt* statement) {
    Value::Map row;
    for (int i = 0; i < sqlite3_column_count(statement); i++)
        row.emplace_back(sqlite3_column_name(statement, i), GetColumnValue(statement, i));
    return row;
}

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

Database::Database(const std::string& path) {
    if (sqlite3_open(path.c_str(), &file) != SQLITE_OK) {
        std::unique_ptr<sqlite3, decltype(&sqlite3_close)> closer(file, sqlite3_close);
        ThrowLastError(path + " cannot be opened: ");
    }
    sqlite3_busy_timeout(file, BusyTimeoutMilliseconds);
    DenyAccessToOthers(path);
}

Database::~Database() { sqlite3_close(file); }

Database& Database::operator=(Database&& other) noexcept {
    std::swap(file, other.file);
    return *this;
}

void Database::ThrowLastError(const std::string& context) const {
    int code = sqlite3_errcode(file);
    std::string message = context + sqlite3_errmsg(file);
    // SQLite reports an invalid header only in this message, without an error code of its own.
    bool hasInvalidHeader = message.ends_with("unsupported file format");
    bool hasReadError = sqlite3_extended_errcode(file) == SQLITE_IOERR_CORRUPTFS;
    if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB || hasInvalidHeader || hasReadError)
        throw DamagedFileError(message);
    throw std::runtime_error(message);
}

void Database::ForEachRow(const char* sql, const std::function<void(Value row)>& callback,
                          const Value::List& parameters) {
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(file, sql, -1, &statement, nullptr) != SQLITE_OK) ThrowLastError();
    std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> finalizer(statement, sqlite3_finalize);
    for (size_t i = 0; i < parameters.size(); i++) Bind(statement, int(i) + 1, parameters[i]);

    int result = sqlite3_step(statement);
    while (result == SQLITE_ROW) {
        callback(GetRow(statement));
        result = sqlite3_step(statement);
    }
    if (result != SQLITE_DONE) ThrowLastError();
}

std::vector<Value> Database::Query(const char* sql, const Value::List& parameters) {
    std::vector<Value> rows;
    ForEachRow(
        sql, [&rows](Value row) { rows.push_back(std::move(row)); }, parameters);
    return rows;
}

Value Database::QueryFirst(const char* sql, const Value::List& parameters) {
    std::vector<Value> rows = Query(sql, parameters);
    return rows.empty() ? Value() : std::move(rows[0]);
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

bool Database::HasFileMoved() const {
    int hasMoved = 0;
    sqlite3_file_control(file, "main", SQLITE_FCNTL_HAS_MOVED, &hasMoved);
    return hasMoved != 0;
}

Database::Transaction::Transaction(Database& database) : database(database) { database.Query("BEGIN IMMEDIATE"); }

Database::Transaction::~Transaction() {
    bool isOpen = !sqlite3_get_autocommit(database.file);
    if (isOpen) sqlite3_exec(database.file, "ROLLBACK", nullptr, nullptr, nullptr);
}

void Database::Transaction::Commit() { database.Query("COMMIT"); }
