#pragma once
#include "engine/base/Value.h"
#include "save/StoredRecord.h"

// Returns the record with this name. Throws a script error if there is none.
const StoredRecord& GetRecord(const std::string& name);

// A value in a record of the player, for test scripts. Its path consists of the record, members, keys and list indices,
// such as "User.Currency.Coin".
class StoredValue {
public:
    // Throws a script error if there is no such value.
    explicit StoredValue(const std::string& path);

    BaseDataSave& Record() const { return record.Record; }
    const Value& Get() const { return value; }
    // Changes the record. Returns false if the text has another type than the stored value. A list is written as
    // "0,1,2".
    bool TrySet(const std::string& newText);

private:
    const std::string path;
    const StoredRecord& record;
    Value value;
};
