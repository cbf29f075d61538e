#pragma once
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/Value.h"

struct sqlite3;

// An SQLite database. All functions throw an exception on failure. Use each object on only one thread. SQL statements
// are literals with bound values, which prevents SQL injection.
class Database {
public:
    // Thrown if the database file is damaged.
    struct DamagedFileError : std::runtime_error {
        using std::runtime_error::runtime_error;
    };
    // Renames a damaged file to PATH.damaged, so that a new one can be created. Does nothing if the file does not
    // exist.
    static void MoveDamagedFileAside(const std::string& path);

    // Opens or creates the file. Other users of the machine cannot read it.
    explicit Database(const std::string& path);
    ~Database();
    Database(const Database&) = delete;
    // Swaps the open files of both objects.
    Database& operator=(Database&& other) noexcept;

    // Runs a statement with one parameter for each "?". Returns the rows as maps from column names to values.
    std::vector<Value> Query(const char* sql, const Value::List& parameters = {});
    // Calls `callback` for each row. If reading a row fails, the callback has already received the rows before it.
    void ForEachRow(const char* sql, const std::function<void(Value row)>& callback,
                    const Value::List& parameters = {});
    // Returns the first row, or null if there is none.
    Value QueryFirst(const char* sql, const Value::List& parameters = {});

    // Reads the whole file. Throws a DamagedFileError if the file is damaged.
    void ThrowIfFileDamaged();
    // Like ThrowIfFileDamaged(), but does not compare indexes with their tables. This takes a tenth of the time.
    void ThrowIfFilePagesDamaged();
    // Copies the changes in the write-ahead log to the database file, and empties the log if all changes were copied.
    // Does not wait for other connections.
    void CheckpointWriteAheadLog();
    // Replaces the content of `target` with a copy of this database.
    void CopyTo(Database& target);
    // Whether the file was deleted or renamed after it was opened. Changes would then be lost.
    bool HasFileMoved() const;

    // A transaction. It is rolled back when destroyed, unless Commit() was called.
    class Transaction {
    public:
        explicit Transaction(Database& database);
        ~Transaction();
        void Commit();

    private:
        Database& database;
    };

private:
    static constexpr int BusyTimeoutMilliseconds =
        5000;  // how long to wait for another program that writes to the file
    // SQLite stores the latest changes in a log beside the database, and an index of this log.
    static constexpr const char *LogSuffix = "-wal", *LogIndexSuffix = "-shm";

    static void DenyAccessToOthers(const std::string& path);
    void RunIntegrityCheck(const char* sql);
    [[noreturn]] void ThrowLastError(const std::string& context = "") const;

    sqlite3* file = nullptr;
};
