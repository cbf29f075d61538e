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

    std::function<void()> Reset;                     // as a new player has it
    std::function<bool(const Value&)> CanRead;       // whether it names members of this record, and each can be read
    std::function<bool(const Value&)> Read;          // takes what makes sense of it; false: this is no record
    std::function<void(const Value&)> SetUnchecked;  // takes it as it is, though no record can be so; play scripts do
    std::function<Value()> Write;                    // its key and its stored members

    // The others hold what the game's operator has announced.
    bool BelongsToPlayer() const { return !Cloud.empty(); }

    template <class T>
    static StoredRecord Create(const char* type, const char* name, T& record, const char* key, const char* cloud);
};

// Its class and its name in the code, the key under which it is stored, and its member of the cloud copy if it has one.
#define RECORD(Type, Name, Key, Cloud) StoredRecord::Create<Type>(#Type, #Name, Save::Name, Key, Cloud)

// Whether anything of a stored map or list has come through its reading, which leaves out what it does not know.
bool IsReadCompletely(const Value& stored, const Value& read);

template <class T>
bool CanReadRecord(const Value& value) {
    T record;
    int known = 0, wrong = 0;
    record.ForEachField([&](const Field& field) {
        const Value* member = value.Find(field.Name);
        if (!member) return;
        known++;
        if (member->IsNull()) return;
        bool isRead = field.Read(*member), hasParts = member->AsMap() || member->AsList();
        if (!isRead || (hasParts && !IsReadCompletely(*member, field.Write()))) wrong++;
    });
    return known > 0 && wrong == 0;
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
