#pragma once
#include "engine/base/Fields.h"
#include "engine/device/Preferences.h"

// A short list that the device's preferences keep under one key. Changes are written with their next Flush.
template <class Entry>
class StoredList {
public:
    explicit StoredList(std::string key) : key(std::move(key)) {}

    // Empty if nothing is stored. An entry that makes no sense is left out.
    std::vector<Entry> Read() const {
        std::string error;
        const Value stored = FromJson(Preferences::Text(key), error);
        std::vector<Entry> entries;
        if (const Value::List* list = stored.AsList())
            for (const Value& one : *list)
                if (Entry entry{}; ReadValue(one, entry)) entries.push_back(std::move(entry));
        return entries;
    }
    // Cheaper than to read it.
    bool IsEmpty() const { return !Preferences::Has(key); }
    // Puts these in the place of all that it holds.
    void Write(const std::vector<Entry>& entries) const {
        if (entries.empty()) return Preferences::Delete(key);
        Value::List written;
        for (const Entry& entry : entries) written.push_back(WriteValue(entry));
        Preferences::Set(key, ToJson(written));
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
    std::string key;
};
