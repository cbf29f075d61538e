#pragma once
#include <memory>

#include "engine/device/Database.h"

// Returns the path of the database in a server's folder.
std::string GetDatabasePath(const std::string& serverFolder);
// Returns the path of the write-ahead log, which contains recent changes. The log is deleted when the database is
// closed.
std::string GetDatabaseLogPath(const std::string& serverFolder);
// Opens or creates the database. Throws Database::DamagedFileError if the database is damaged. Device IDs and tokens
// are stored as hashes.
std::unique_ptr<Database> OpenServerDatabase(const std::string& serverFolder);
// Reads the whole database. Throws Database::DamagedFileError if any part is damaged.
void CheckServerDatabase(const std::string& serverFolder);

// Creates all tables, indexes and triggers that the database does not contain yet.
void CreateServerTables(Database& database);

// Whether stored changes must survive a power failure. Test scripts can kill the game but not cut the power, so they do
// not have to wait for the disk.
bool AreDurableWritesRequired();

// Whether the query returns at least one row.
bool HasRow(Database& database, const char* query, const Value::List& parameters);

// Returns the ID of the database. A new or restored database has a new ID, which tells the game that the server may
// have lost data.
std::string GetDatabaseId(Database& database);
// Removes the ID, so that the database gets a new one.
void ResetDatabaseId(Database& database);

// Writes a backup of the database to a file. Works while a server is running.
void BackUpServerDatabase(const std::string& serverFolder, const std::string& backupFile);
// Replaces the database with a backup, even if the database is damaged. Works while a server is running.
void RestoreServerDatabase(const std::string& serverFolder, const std::string& backupFile);
