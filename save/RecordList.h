#pragma once
#include "save/StoredRecord.h"

// All records in the order in which they are loaded, repaired and reset.
const std::vector<StoredRecord>& GetAllRecords();
// The record of that name, or nothing.
const StoredRecord* FindRecord(std::string_view name);
