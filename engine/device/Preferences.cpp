// Stores texts by key. All entries are in memory. Changes stay there until Flush() writes all of them at once. If the
// write fails, the next one tries again. Tests can also simulate that the game crashes during a write; from then on,
// nothing reaches the file.
#include "engine/device/Preferences.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/device/ProfileFile.h"
#include "engine/device/SimulatedStorage.h"

namespace {
std::string path;                   // set even if the file cannot be opened, because other files are in its folder
std::unique_ptr<ProfileFile> file;  // null if the file could not be opened
TextsByKey entries;
std::set<std::string> changedKeys;  // keys changed since the last successful write
bool hasLastWriteFailed = false;
int openTransactions = 0;        // writing is delayed until all of them have ended
bool isWritingDisabled = false;  // until the process ends; see DisableWriting()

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
    hasLastWriteFailed = false;
    SimulatedStorage::CancelCrash();
}

bool IsFileOpen() { return file != nullptr; }
bool WasFileDamaged() { return HasKey(MirroredDatabase::DamageKey); }
void ClearFileDamageFlag() { Delete(MirroredDatabase::DamageKey); }
// Changes that wait for the next Flush() do not count, only those that could not be written.
bool HasUnsavedChanges() { return hasLastWriteFailed; }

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

// Returns false only if there are changes that could not be written.
bool Flush() {
    const bool isDelayed = openTransactions > 0;  // the end of the last transaction calls this function again
    if (isDelayed || isWritingDisabled || changedKeys.empty()) return true;
    if (!file || HasSimulatedCrashOccurred()) return false;
    hasLastWriteFailed = !TryToWriteChanges();
    if (hasLastWriteFailed || HasSimulatedCrashOccurred()) return false;
    changedKeys.clear();
    return true;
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
