#pragma once
#include "engine/base/Fields.h"
#include "engine/device/Preferences.h"

// A short list that the device's preferences keep under one key, as JSON. Changes are written with their next Flush.
template <class Entry>
class StoredList {
public:
    explicit StoredList(const char* key) : key(key) {}

    // Empty if nothing is stored, or nothing that makes sense.
    std::vector<Entry> Read() const {
        std::vector<Entry> entries;
        std::string error;
        ReadValue(FromJson(Preferences::Text(key, "[]"), error), entries);
        return entries;
    }
    // Cheaper than to read it.
    bool IsEmpty() const { return !Preferences::Has(key); }
    // Puts these in the place of all that it holds.
    void Write(const std::vector<Entry>& entries) const {
        if (entries.empty()) Preferences::Delete(key);
        else Preferences::Set(key, ToJson(WriteValue(entries)));
    }
    void Add(const Entry& entry) const {
        std::vector<Entry> entries = Read();
        entries.push_back(entry);
        Write(entries);
    }
    template <class Test>
    void EraseIf(Test test) const {
        std::vector<Entry> entries = Read();
        if (std::erase_if(entries, test) > 0) Write(entries);
    }

private:
    const char* key;
};
