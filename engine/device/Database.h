#pragma once
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/Value.h"

struct sqlite3;

// An SQLite file. Statements are literals and all values are bound, so nothing from outside can change what they do.
// Whatever fails is thrown. For one thread at a time.
class Database {
public:
    // Is thrown when the file itself is spoiled.
    struct Damaged : std::runtime_error {
        using std::runtime_error::runtime_error;
    };
    // Renames a spoiled file, if there is one, so that another can take its place.
    static void MoveDamagedFileAside(const std::string& path);

    // Opens the file, or begins it. Other users of the machine cannot read it.
    explicit Database(const std::string& path);
    ~Database();
    Database(const Database&) = delete;
    // Goes on with the other's file, and leaves it its own.
    Database& operator=(Database&& other) noexcept;

    // Runs one statement with a value for each ?, and returns its rows: maps by the names of the columns.
    std::vector<Value> Query(const char* sql, const Value::List& parameters = {});
    // The same, row by row: those before a fault are told of, and then it is thrown.
    void ForEachRow(const char* sql, const std::function<void(Value row)>& callback,
                    const Value::List& parameters = {});
    // Its first row; null if there is none.
    Value QueryFirst(const char* sql, const Value::List& parameters = {});

    // Reads all of the file, and throws Damaged unless it is sound.
    void CheckIntegrity();
    // The same without a look whether each index fits its table, in a tenth of the time.
    void CheckPageIntegrity();
    // Works that log into the file now, unless somebody else writes: then the file is whole without the log. Nobody who
    // writes has to wait for it, unless he uses this connection.
    void TruncateLog();
    // Makes the other one the same as this, as it stands at this moment. Both may be in use.
    void CopyTo(Database& target);
    // Whether the file was deleted or renamed since it was opened: nothing that is written now will be found again.
    bool HasFileMoved() const;

    // What is run while this lives is stored all at once by Commit, or not at all.
    class Transaction {
    public:
        explicit Transaction(Database& database);
        ~Transaction();
        void Commit();

    private:
        Database& database;
    };

private:
    void RunIntegrityCheck(const char* sql);
    [[noreturn]] void Throw(const std::string& context = "") const;

    sqlite3* file = nullptr;
};
