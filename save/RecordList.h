#pragma once
#include <functional>

#include "save/Record.h"

// A record and how the profile keeps it.
struct StoredRecord {
    std::string Name;   // in the code and in play scripts: Equipment
    std::string Key;    // under which it is stored: Equipments
    std::string Cloud;  // its member of the cloud copy; empty: it stays on this device
    std::string Class;  // stored too
    BaseDataSave& Record;

    std::function<void()> Renew;             // as a new player has it
    std::function<bool(const Value&)> Fits;  // whether it names members of this record, and each can be read
    std::function<bool(const Value&)> Read;  // takes what can be read of it; false: this is no record
    std::function<Value()> Write;            // its key and its stored members
};

// All records in the order in which they are loaded, repaired and reset.
const std::vector<StoredRecord>& AllRecords();
// The record of that name, or nothing.
const StoredRecord* FindRecord(std::string_view name);
