#pragma once
#include <memory>

#include "engine/device/Database.h"

// Where the server's database lies in that folder.
std::string GetDatabaseFile(const std::string& folder);
// What was written last lies here. Whoever closes it takes that into the database, and removes this.
std::string GetDatabaseLogFile(const std::string& folder);
// Opens it, or begins it. It takes no longer for many players. Throws Database::Damaged if it cannot be read. Devices
// and tokens stand in it as hashes only.
std::unique_ptr<Database> OpenServerDatabase(const std::string& folder);
// Reads all of it, and throws Database::Damaged if any part of it is spoiled.
void CheckServerDatabase(const std::string& folder);

// By which the game knows this database again. One that was put back, or begins anew, gets another: so every device
// learns that the server may have forgotten something.
std::string GetDatabaseMark(Database& database);

// Writes a copy of that database, as it stands at this moment, into a file. A server may be running there.
void BackUpServerDatabase(const std::string& folder, const std::string& file);
// Makes the database the same as that copy, even if it is damaged. Here too a server may be running.
void RestoreServerDatabase(const std::string& folder, const std::string& file);
