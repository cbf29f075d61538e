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
    const Value& Get() const { return *value; }
    // Changes the record. Does nothing if the value has another type than the stored one.
    void Set(const std::string& newText);

private:
    const StoredRecord& record;
    Value copiedContent;
    Value* value = &copiedContent;  // the value with the given path in `copiedContent`
};
