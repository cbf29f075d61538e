#pragma once
#include "engine/base/Event.h"
#include "engine/base/Fields.h"
#include "engine/device/Preferences.h"

// Part of a list cannot be read. From now on it holds what can; the text is all that was there.
struct DamagedList {
    std::string Key, Text;
};
EVENT(ListDamaged, 1408, const DamagedList&)

// A list as it is stored: JSON with each entry on a line of its own and an empty line between two, so that a spoiled
// sign costs one entry at most.
namespace ListText {
std::string Format(const Value::List& entries);
// The entries that are sound. `isComplete` turns false if that is not all.
Value::List Parse(const std::string& text, bool& isComplete);
}  // namespace ListText

// A short list that the device's preferences keep under one key. Changes are written with their next Flush.
template <class Entry>
class StoredList {
public:
    explicit StoredList(std::string key) : key(std::move(key)) {}

    // Empty if nothing is stored. An entry that makes no sense is reported and left out.
    std::vector<Entry> Read() const {
        std::string text = Preferences::GetText(key);
        std::vector<Entry> entries;
        bool isWhole = true;
        for (const Value& stored : ListText::Parse(text, isWhole)) {
            Entry entry{};
            if (ReadValue(stored, entry)) entries.push_back(std::move(entry));
            else isWhole = false;
        }
        if (isWhole) return entries;
        Write(entries);
        On::ListDamaged.Post({key, text});
        return entries;
    }
    // Cheaper than to read it.
    bool IsEmpty() const { return !Preferences::HasKey(key); }
    // Puts these in the place of all that it holds.
    void Write(const std::vector<Entry>& entries) const {
        if (entries.empty()) return Preferences::Delete(key);
        Value::List written;
        for (const Entry& entry : entries) written.push_back(WriteValue(entry));
        Preferences::Set(key, ListText::Format(written));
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
