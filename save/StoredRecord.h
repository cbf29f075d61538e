#pragma once
#include <functional>

#include "save/Record.h"

// Describes how a record is stored.
struct StoredRecord {
    std::string Name;        // name in code and test scripts, for example "Equipment"
    std::string StorageKey;  // key in the storage, for example "Equipments"
    std::string CloudName;   // name in the cloud save; empty if the record stays on this device
    std::string ClassName;   // name of the class, stored with the record
    BaseDataSave& Record;

    std::function<void()> Reset;  // sets all members to the values of a new player
    // Whether the value contains members of this record, and all of them are valid.
    std::function<bool(const Value&)> CanRead;
    std::function<bool(const Value&)> Read;  // reads all valid members; returns false if the value is not a record
    // Reads the members of a value without checking them. Test scripts use this function to create records with
    // impossible values.
    std::function<void(const Value&)> SetUnchecked;
    std::function<Value()> GetContent;  // returns the storage key and all members

    // Whether the record contains data of the player. Only the remote configuration does not.
    bool BelongsToPlayer() const { return !CloudName.empty(); }
    // Replaces all members of the record with the members of `newContent`. Members that `newContent` does not contain
    // get the values of a new player.
    void ReplaceContent(const Value& newContent) const {
        Reset();
        Read(newContent);
    }

    struct StorageKeys {
        const char* StorageKey;
        const char* CloudName = "";
    };
    template <class T>
    static StoredRecord Create(const char* className, const char* recordName, T& record, StorageKeys storageKeys);
};

// Creates the description of a record, for example RECORD(SkinsSave, Skin, .StorageKey = "Skins", .CloudName = "Skin").
#define RECORD(Type, Name, ...) StoredRecord::Create<Type>(#Type, #Name, Save::Name, {__VA_ARGS__})

// Whether `parsedContainer` contains at least one entry of the stored map or list. Also true if the stored map or list
// is empty.
bool HasParsedAnyEntry(const Value& storedContainer, const Value& parsedContainer);

template <class T>
bool CanParseRecord(const Value& storedValue) {
    T record;
    bool hasMember = false;
    bool hasInvalidMember = false;
    record.ForEachField([&](const Field& field) {
        const Value* member = storedValue.FindMember(field.Name);
        if (!member) return;
        hasMember = true;
        if (member->IsNull()) return;
        const bool isRead = field.SetValue(*member);
        const bool isContainer = member->AsMap() || member->AsList();
        if (!isRead || (isContainer && !HasParsedAnyEntry(*member, field.GetValue()))) hasInvalidMember = true;
    });
    return hasMember && !hasInvalidMember;
}

template <class T>
StoredRecord StoredRecord::Create(const char* className, const char* recordName, T& record, StorageKeys storageKeys) {
    return {.Name = recordName,
            .StorageKey = storageKeys.StorageKey,
            .CloudName = storageKeys.CloudName,
            .ClassName = className,
            .Record = record,
            .Reset = [&record] { record = T(); },
            .CanRead = CanParseRecord<T>,
            .Read =
                [&record](const Value& from) {
                    bool isRead = ReadValue(from, record);
                    SanitizeLoadedData(record);
                    return isRead;
                },
            .SetUnchecked = [&record](const Value& from) { ReadValue(from, record); },
            .GetContent =
                [&record, storageKey = storageKeys.StorageKey] {
                    Value::Map members{{"key", storageKey}};
                    record.ForEachField(
                        [&](const Field& field) { members.emplace_back(std::string(field.Name), field.GetValue()); });
                    return Value(std::move(members));
                }};
}
