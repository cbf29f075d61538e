#pragma once
#include "save/StoredRecord.h"

// Returns all records in the order in which they are loaded, repaired and reset.
const std::vector<StoredRecord>& GetAllRecords();
// Returns the record with this name, or nullptr if it does not exist.
const StoredRecord* FindRecord(std::string_view name);
