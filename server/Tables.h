#pragma once
#include <memory>

#include "engine/device/Database.h"

// Where the server's database lies in that folder.
std::string TablesFile(const std::string& folder);
// Opens it, or begins it; throws Database::Damaged if any part of it is spoiled. Devices and tokens stand in it as
// hashes only.
std::unique_ptr<Database> OpenTables(const std::string& folder);
