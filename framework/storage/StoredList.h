#pragma once
#include "engine/base/Event.h"
#include "engine/base/Fields.h"
#include "engine/device/Preferences.h"

// Posted when unreadable entries of a stored list have been removed. `Text` is the original text of the list.
struct DamagedList {
    std::string Key, Text;
};
EVENT(ListDamaged, 1408, const DamagedList&)

// The text format of stored lists: JSON with an empty line between entries, so that a damaged character costs at most
// one entry.
namespace ListText {
std::string Format(const Value::List& entries);
// Returns the readable entries. Sets `areAllEntriesReadable` to false if other entries are damaged.
Value::List ParseReadableEntries(const std::string& text, bool& areAllEntriesReadable);
}  // namespace ListText

// A short list that is stored under one key of the preferences. Changes are written with the next Preferences::Flush().
template <class Entry>
class StoredList {
public:
    explicit StoredList(std::string key) : key(std::move(key)) {}

    // Returns all entries. Removes damaged ones and posts On::ListDamaged.
    std::vector<Entry> Read() const {
        std::string text = Preferences::GetText(key);
        std::vector<Entry> entries;
        bool isWhole = true;
        for (const Value& stored : ListText::ParseReadableEntries(text, isWhole)) {
            Entry entry{};
            if (ReadValue(stored, entry)) entries.push_back(std::move(entry));
            else isWhole = false;
        }
        if (isWhole) return entries;
        Write(entries);
        On::ListDamaged.Post({key, text});
        return entries;
    }
    // Whether the list is empty. Faster than reading it.
    bool IsEmpty() const { return !Preferences::HasKey(key); }
    // Replaces all entries.
    void Write(const std::vector<Entry>& entries) const {
        if (entries.empty()) return Preferences::Delete(key);
        Value::List written;
        for (const Entry& entry : entries) written.push_back(MakeValue(entry));
        Preferences::Set(key, ListText::Format(written));
    }
    void AppendToStorage(const Entry& entry) const {
        std::vector<Entry> entries = Read();
        entries.push_back(entry);
        Write(entries);
    }
    template <class Test>
    void EraseIf(Test shouldErase) const {
        std::vector<Entry> entries = Read();
        if (std::erase_if(entries, shouldErase) > 0) Write(entries);
    }

private:
    std::string key;
};
