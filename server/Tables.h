#pragma once
#include <memory>

#include "engine/device/Database.h"

// Opens the server's database in that folder, or begins it. Devices and tokens stand in it as hashes only.
std::unique_ptr<Database> OpenTables(const std::string& folder);
