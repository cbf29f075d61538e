#pragma once
#include <functional>

#include "save/Record.h"

// Describes how a record is stored.
struct StoredRecord {
    std::string Name;   // in code and play scripts, for example "Equipment"
    std::string Key;    // under which it is stored, for example "Equipments"
    std::string Cloud;  // member of the cloud save; empty if the record stays on this device
    std::string Class;  // name of the class, which is stored too
    BaseDataSave& Record;

    std::function<void()> Reset;  // sets all members to the values of a new player
    // Whether the value has members of this record, and all of them are valid.
    std::function<bool(const Value&)> CanRead;
    std::function<bool(const Value&)> Read;  // reads all valid members; returns false if the value is not a record
    // Like Read, but also accepts values that the game never produces; for play scripts.
    std::function<void(const Value&)> SetUnchecked;
    std::function<Value()> Write;  // returns the key and all stored members

    // Whether the record belongs to the player. The other records contain the remote configuration.
    bool BelongsToPlayer() const { return !Cloud.empty(); }

    template <class T>
    static StoredRecord Create(const char* type, const char* name, T& record, const char* key, const char* cloud);
};

// Describes a record by its class, its name in the code, the key under which it is stored, and its member of the cloud
// save (or "").
#define RECORD(Type, Name, Key, Cloud) StoredRecord::Create<Type>(#Type, #Name, Save::Name, Key, Cloud)

// Whether at least a part of a stored map or list was read. Reading skips unknown entries.
bool IsReadCompletely(const Value& stored, const Value& read);

template <class T>
bool CanReadRecord(const Value& value) {
    T record;
    int found = 0, invalid = 0;
    record.ForEachField([&](const Field& field) {
        const Value* member = value.Find(field.Name);
        if (!member) return;
        found++;
        if (member->IsNull()) return;
        bool isRead = field.Read(*member), isContainer = member->AsMap() || member->AsList();
        if (!isRead || (isContainer && !IsReadCompletely(*member, field.Write()))) invalid++;
    });
    return found > 0 && invalid == 0;
}

template <class T>
StoredRecord StoredRecord::Create(const char* type, const char* name, T& record, const char* key, const char* cloud) {
    return {.Name = name,
            .Key = key,
            .Cloud = cloud,
            .Class = type,
            .Record = record,
            .Reset = [&record] { record = T(); },
            .CanRead = CanReadRecord<T>,
            .Read =
                [&record](const Value& from) {
                    bool isRead = ReadValue(from, record);
                    SanitizeStored(record);
                    return isRead;
                },
            .SetUnchecked = [&record](const Value& from) { ReadValue(from, record); },
            .Write =
                [&record, key] {
                    Value::Map members{{"key", key}};
                    record.ForEachField([&](const Field& f) { members.emplace_back(std::string(f.Name), f.Write()); });
                    return Value(std::move(members));
                }};
}
