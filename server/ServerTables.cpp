// Creates the tables of the server's database. Their names must not change, because existing databases contain them.
// Some do not tell what the table contains:
//
//     homes    the account that each device had before it joined another account
//     marks    the revision ID of each account's cloud save
//     crowds   the number of players with each score, see ScoreRanges.h
//     gifts    the gift codes
//     gifted   who has used each gift code, see GiftCodes.cpp
#include "engine/base/Format.h"
#include "server/ScoreRanges.h"
#include "server/ServerDatabase.h"

namespace {
// The table with the database's ID. Backups do not contain its row, so that a restored database gets a new ID.
const char* const ServerTable = "CREATE TABLE IF NOT EXISTS server (Mark TEXT)";

const char* const Tables[] = {
    ServerTable,
    R"(CREATE TABLE IF NOT EXISTS accounts (
        Id TEXT PRIMARY KEY, GoogleId TEXT UNIQUE, AppleId TEXT UNIQUE, FacebookId TEXT UNIQUE,
        Name TEXT DEFAULT '', Avatar TEXT DEFAULT '', Ban INTEGER DEFAULT 0, SaveVersion INTEGER DEFAULT 0,
        AppVersion TEXT DEFAULT '', CreatedAt TEXT, UpdatedAt TEXT, Metadata TEXT DEFAULT ''))",
    R"(CREATE TABLE IF NOT EXISTS devices (
        Device TEXT PRIMARY KEY, Account TEXT REFERENCES accounts ON DELETE CASCADE, Token TEXT UNIQUE))",
    R"(CREATE TABLE IF NOT EXISTS homes (
        Device TEXT PRIMARY KEY, Account TEXT REFERENCES accounts ON DELETE CASCADE))",
    // Devices of banned players who have deleted their accounts.
    "CREATE TABLE IF NOT EXISTS banned_devices (Device TEXT PRIMARY KEY)",
    // Each cloud save gets a new random ID, so the server never uses an ID twice, even after an older database was
    // restored.
    R"(CREATE TABLE IF NOT EXISTS marks (
        Account TEXT PRIMARY KEY REFERENCES accounts ON DELETE CASCADE, SaveMark TEXT))",
    // The arena scores. A season is identified by its start.
    R"(CREATE TABLE IF NOT EXISTS scores (
        Season INTEGER, Account TEXT REFERENCES accounts ON DELETE CASCADE, Score INTEGER, ReachedAt INTEGER,
        PRIMARY KEY (Season, Account)))",
    // `Step` is the number of a range that contains `Width` scores:
    // - If `Width` is 1 and `Step` is 2300, `Players` is the number of players with the score 2300.
    // - If `Width` is 1000 and `Step` is 2, `Players` is the number of players with a score from 2000 to 2999.
    R"(CREATE TABLE IF NOT EXISTS crowds (Season INTEGER, Width INTEGER, Step INTEGER, Players INTEGER,
        PRIMARY KEY (Season, Width, Step)) WITHOUT ROWID)",
    // Gift codes are not case-sensitive.
    R"(CREATE TABLE IF NOT EXISTS gifts (
        Code TEXT PRIMARY KEY COLLATE NOCASE, Value TEXT, UsesLeft INTEGER, ExpiresAt INTEGER))",
    "CREATE TABLE IF NOT EXISTS gifted (Code TEXT, Who TEXT, PRIMARY KEY (Code, Who))",
};

const char* const Indexes[] = {
    "CREATE INDEX IF NOT EXISTS standings ON scores (Season, Score DESC, ReachedAt, Account)",
    // For all rows that belong to an account.
    "CREATE INDEX IF NOT EXISTS devices_of ON devices (Account)",
    "CREATE INDEX IF NOT EXISTS homes_of ON homes (Account)",
    "CREATE INDEX IF NOT EXISTS scores_of ON scores (Account)",
};

// {0} is ScoreRangeWidth.
const char* const Triggers[] = {
    // Count each new score in the table `crowds`, and subtract each deleted score. Scores are never updated.
    R"(CREATE TRIGGER IF NOT EXISTS joins AFTER INSERT ON scores BEGIN
        INSERT INTO crowds VALUES (new.Season, 1, new.Score, 1), (new.Season, {0}, new.Score / {0}, 1)
            ON CONFLICT DO UPDATE SET Players = Players + 1; END)",
    R"(CREATE TRIGGER IF NOT EXISTS leaves AFTER DELETE ON scores BEGIN
        UPDATE crowds SET Players = Players - 1 WHERE Season = old.Season AND Width = 1 AND Step = old.Score;
        UPDATE crowds SET Players = Players - 1 WHERE Season = old.Season AND Width = {0} AND Step = old.Score / {0};
        END)",
    // Banned players lose their scores.
    R"(CREATE TRIGGER IF NOT EXISTS is_banned AFTER UPDATE OF Ban ON accounts WHEN new.Ban = 1 BEGIN
        DELETE FROM scores WHERE Account = new.Id; END)",
};
}  // namespace

void CreateServerTables(Database& database) {
    Database::Transaction transaction(database);
    for (const char* table : Tables) database.Query(table);
    for (const char* index : Indexes) database.Query(index);
    for (const char* trigger : Triggers) database.Query(Format(trigger, ScoreRangeWidth).c_str());
    transaction.Commit();
}

std::string GetDatabaseId(Database& database) {
    const char* const idQuery = "SELECT Mark FROM server";
    Value row = database.QueryFirst(idQuery);
    if (row.IsNull()) {
        database.Query("INSERT INTO server VALUES (HEX(RANDOMBLOB(12)))");
        row = database.QueryFirst(idQuery);
    }
    return row.FindMember("Mark")->ToText();
}

void ResetDatabaseId(Database& database) {
    database.Query(ServerTable);
    database.Query("DELETE FROM server");
}
