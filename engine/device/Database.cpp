// Wraps SQLite. Distinguishes damaged files from other errors, because the game replaces or repairs damaged files.
#include "engine/device/Database.h"

#include <sqlite3.h>

#include <filesystem>
#include <memory>

namespace {
// SQLite counts parameters from 1. The null destructor argument means that SQLite does not copy
// the text, so `value` must stay unchanged until the statement is finalized. A null value binds
// nothing, which leaves the parameter NULL.
void Bind(sqlite3_stmt* statement, int index, const Value& value) {
    int result = SQLITE_OK;
    if (auto* text = value.AsText())
        result = sqlite3_bind_text(statement, index, text->data(), int(text->size()), nullptr);
    else if (const auto integer = value.ToInteger()) result = sqlite3_bind_int64(statement, index, *integer);
    else if (!value.IsNull()) throw std::invalid_argument("SQL parameters must be texts or integers");
    if (result != SQLITE_OK) throw std::invalid_argument("the SQL statement has no such parameter");
}

// Floating-point numbers and blobs are returned as text.
Value GetColumnValue(sqlite3_stmt* statement, int column) {
    int type = sqlite3_column_type(statement, column);
    if (type == SQLITE_NULL) return {};
    if (type == SQLITE_INTEGER) return int64_t(sqlite3_column_int64(statement, column));
    // This call must come before sqlite3_column_bytes(), because it may convert the value and so
    // change its length. The explicit length keeps zero bytes inside a text.
    auto text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
    return std::string(text ? text : "", size_t(sqlite3_column_bytes(statement, column)));
}

Value GetRow(sqlite3_stmt* statement) {
    Value::Map row;
    for (int i = 0; i < sqlite3_column_count(statement); i++)
        row.emplace_back(sqlite3_column_name(statement, i), GetColumnValue(statement, i));
    return row;
}
}  // namespace

Database::Database(const std::string& path) {
    if (sqlite3_open(path.c_str(), &file) != SQLITE_OK) {
        // SQLite keeps the file open for its error message, and no destructor runs after a failed constructor.
        std::unique_ptr<sqlite3, decltype(&sqlite3_close)> closer(file, sqlite3_close);
        ThrowLastError(path + " cannot be opened: ");
    }
    sqlite3_busy_timeout(file, BusyTimeoutMilliseconds);
    DenyAccessToOthers(path);
}

// Denies other users access to the database and its log files.
void Database::DenyAccessToOthers(const std::string& path) {
    namespace fs = std::filesystem;
    // The log files often do not exist yet, which is no error here. SQLite later creates them with
    // the permissions of the database file.
    std::error_code ignoredError;
    for (const char* suffix : {"", LogSuffix, LogIndexSuffix})
        fs::permissions(path + suffix, fs::perms::owner_read | fs::perms::owner_write, ignoredError);
}

// Closing a null pointer has no effect.
Database::~Database() { sqlite3_close(file); }

// The previous file of this object is closed when `other` is destroyed.
Database& Database::operator=(Database&& other) noexcept {
    std::swap(file, other.file);
    return *this;
}

void Database::ThrowLastError(const std::string& context) const {
    int code = sqlite3_errcode(file);
    std::string message = context + sqlite3_errmsg(file);
    // SQLite reports an invalid header only in this message, without an error code of its own.
    bool hasInvalidHeader = message.ends_with("unsupported file format");
    // The plain code would be SQLITE_IOERR, as for other read errors. Only the extended code shows
    // that the file system itself reported corrupt data.
    bool hasReadError = sqlite3_extended_errcode(file) == SQLITE_IOERR_CORRUPTFS;
    if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB || hasInvalidHeader || hasReadError)
        throw DamagedFileError(message);
    throw std::runtime_error(message);
}

void Database::ForEachRow(const char* sql, const std::function<void(Value row)>& callback,
                          const Value::List& parameters) {
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(file, sql, -1, &statement, nullptr) != SQLITE_OK) ThrowLastError();
    // Finalizes the statement even if Bind() or the callback throws. An unfinalized statement
    // would keep sqlite3_close() from closing the file.
    std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> finalizer(statement, sqlite3_finalize);
    for (size_t i = 0; i < parameters.size(); i++) Bind(statement, int(i) + 1, parameters[i]);

    // A statement without result rows, such as an INSERT, does all its work in this first step and
    // returns SQLITE_DONE.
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
    // Runs the statement to its end and reads all rows, so a query with many matches should limit
    // them itself.
    std::vector<Value> rows = Query(sql, parameters);
    return rows.empty() ? Value() : std::move(rows[0]);
}

bool Database::HasFileMoved() const {
    int hasMoved = 0;
    sqlite3_file_control(file, "main", SQLITE_FCNTL_HAS_MOVED, &hasMoved);
    return hasMoved != 0;
}

// IMMEDIATE takes the write lock at once. So waiting for another writer happens here, and not at
// the first change after some reads.
Database::Transaction::Transaction(Database& database) : database(database) { database.Query("BEGIN IMMEDIATE"); }

Database::Transaction::~Transaction() {
    // Autocommit is off only while a transaction is open. After Commit(), or after an error at
    // which SQLite already rolled back, there is nothing left to undo.
    bool isOpen = !sqlite3_get_autocommit(database.file);
    // Unlike Query(), sqlite3_exec() reports errors by its result, and a destructor must not
    // throw.
    if (isOpen) sqlite3_exec(database.file, "ROLLBACK", nullptr, nullptr, nullptr);
}

// If this fails and the transaction stays open, the destructor rolls it back.
void Database::Transaction::Commit() { database.Query("COMMIT"); }
