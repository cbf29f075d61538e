// Stores texts by key. All entries are in memory. Changes stay there until Flush() writes all of them at once.
#include "engine/device/Preferences.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/device/ProfileFile.h"
#include "engine/device/SimulatedStorage.h"

namespace {
std::string path;                   // stays set if the file cannot be opened, because its folder contains other files
std::unique_ptr<ProfileFile> file;  // null if the file could not be opened
TextsByKey entries;
std::set<std::string> changedKeys;  // keys changed since the last successful write
bool hasUnsavedChanges = false;     // whether the last write failed
int openTransactions = 0;           // writing is delayed until all of them have ended
bool isWritingDisabled = false;

// Returns false and logs the error if the write fails.
bool TryToWriteChanges() {
    try {
        file->Write(entries, changedKeys);
        return true;
    } catch (const std::exception& error) {
        LogError(std::string("[Preferences] Write failed, changes are kept for the next one: ") + error.what());
        return false;
    }
}
}  // namespace

namespace Preferences {

bool Open(const std::string& newPath) {
    Close();
    path = newPath;
    try {
        file = std::make_unique<ProfileFile>(path, entries);
        return true;
    } catch (const std::exception& error) {
        LogError("[Preferences] Changes cannot be saved: " + path + ": " + error.what());
        return false;
    }
}

std::string GetProfileFolder() { return std::filesystem::path(path).parent_path(); }

void Close() {
    file = nullptr;
    path.clear();
    entries.clear();
    changedKeys.clear();
    hasUnsavedChanges = false;
    SimulatedStorage::CancelCrash();
}

bool IsFileOpen() { return file != nullptr; }
bool WasFileDamaged() { return HasKey(MirroredDatabase::DamageKey); }
void ClearFileDamageFlag() { Delete(MirroredDatabase::DamageKey); }
bool HasUnsavedChanges() { return hasUnsavedChanges; }

std::string GetText(const std::string& key, const std::string& defaultValue) {
    auto entry = entries.find(key);
    return entry == entries.end() ? defaultValue : entry->second;
}

double GetNumber(const std::string& key, double defaultValue) {
    return Value(GetText(key)).ToNumber().value_or(defaultValue);
}

bool HasKey(const std::string& key) { return entries.contains(key); }

std::vector<std::string> GetKeys(const std::string& prefix) {
    std::vector<std::string> keys;
    for (auto entry = entries.lower_bound(prefix); entry != entries.end() && entry->first.starts_with(prefix); entry++)
        keys.push_back(entry->first);
    return keys;
}

void Set(const std::string& key, const std::string& value) {
    auto entry = entries.find(key);
    const bool isUnchanged = entry != entries.end() && entry->second == value;
    if (isUnchanged) return;
    entries[key] = value;
    changedKeys.insert(key);
}

void Set(const std::string& key, double value) { Set(key, Value(value).ToText()); }

void Delete(const std::string& key) {
    const bool hasExisted = entries.erase(key) > 0;
    if (hasExisted) changedKeys.insert(key);
}

bool Flush() {
    const bool isWriteDue = openTransactions == 0 && !changedKeys.empty() && !isWritingDisabled;
    if (!isWriteDue) return true;
    if (!file || HasSimulatedCrashOccurred()) return false;
    hasUnsavedChanges = !TryToWriteChanges();
    const bool isWritten = !hasUnsavedChanges && !HasSimulatedCrashOccurred();
    if (isWritten) changedKeys.clear();
    return isWritten;
}

ScopedHold BeginTransaction() {
    openTransactions++;
    return ScopedHold([] {
        openTransactions--;
        Flush();
    });
}

void DisableWriting() { isWritingDisabled = true; }

}  // namespace Preferences
