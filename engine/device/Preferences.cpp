// Stores texts by key. All entries are in memory. Changes stay there until Flush() writes all of them at once. If the
// write fails, the next one tries again.
#include "engine/device/Preferences.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/device/ProfileFile.h"
#include "engine/device/SimulatedStorage.h"

namespace {
struct Profile {
    std::string Path;                   // set even if the file cannot be opened, because other files are in its folder
    std::unique_ptr<ProfileFile> File;  // null if the file could not be opened
    TextsByKey Entries;
    std::set<std::string> ChangedKeys;  // keys changed since the last successful write
    bool HasLastWriteFailed = false;
};
Profile profile;  // empty while no profile is open

int openTransactions = 0;        // writing is delayed until all of them have ended
bool isWritingDisabled = false;  // until the process ends; see DisableWriting()

// Returns whether the file now contains all changes.
bool TryToWriteChanges() {
    try {
        profile.File->Write(profile.Entries, profile.ChangedKeys);
        profile.ChangedKeys.clear();
        profile.HasLastWriteFailed = false;
        return true;
    } catch (const SimulatedStorage::Crash&) {
        return false;  // a test pretends that the game has ended here, so nobody learns about the failure
    } catch (const std::exception& error) {
        LogError(std::string("[Preferences] Write failed, changes are kept for the next one: ") + error.what());
        profile.HasLastWriteFailed = true;
        return false;
    }
}
}  // namespace

namespace Preferences {

bool Open(const std::string& newPath) {
    Close();
    profile.Path = newPath;
    try {
        profile.File = std::make_unique<ProfileFile>(profile.Path, profile.Entries);
        return true;
    } catch (const std::exception& error) {
        LogError("[Preferences] Changes cannot be saved: " + profile.Path + ": " + error.what());
        return false;
    }
}

std::string GetProfileFolder() { return std::filesystem::path(profile.Path).parent_path(); }

// Does not write the latest changes. The game saves them before, when it receives On::Quit.
void Close() {
    profile = Profile();
    SimulatedStorage::CancelCrash();
}

bool IsFileOpen() { return profile.File != nullptr; }
bool WasFileDamaged() { return HasKey(MirroredDatabase::DamageKey); }
void ClearFileDamageFlag() { Delete(MirroredDatabase::DamageKey); }
// New changes do not count while they wait for their first Flush().
bool HasUnsavedChanges() { return profile.HasLastWriteFailed; }

std::string GetText(const std::string& key, const std::string& defaultValue) {
    auto entry = profile.Entries.find(key);
    return entry == profile.Entries.end() ? defaultValue : entry->second;
}

double GetNumber(const std::string& key, double defaultValue) {
    return Value(GetText(key)).ToNumber().value_or(defaultValue);
}

bool HasKey(const std::string& key) { return profile.Entries.contains(key); }

std::vector<std::string> GetKeys(const std::string& prefix) {
    const TextsByKey& entries = profile.Entries;
    std::vector<std::string> keys;
    for (auto entry = entries.lower_bound(prefix); entry != entries.end() && entry->first.starts_with(prefix); entry++)
        keys.push_back(entry->first);
    return keys;
}

void Set(const std::string& key, const std::string& value) {
    auto entry = profile.Entries.find(key);
    const bool isUnchanged = entry != profile.Entries.end() && entry->second == value;
    if (isUnchanged) return;
    profile.Entries[key] = value;
    profile.ChangedKeys.insert(key);
}

void Set(const std::string& key, double value) { Set(key, Value(value).ToText()); }

void Delete(const std::string& key) {
    const bool hasExisted = profile.Entries.erase(key) > 0;
    if (hasExisted) profile.ChangedKeys.insert(key);
}

// Returns false only if a write has failed, and not if the write is delayed or unnecessary.
bool Flush() {
    const bool isDelayed = openTransactions > 0;  // the end of the last transaction calls this function again
    if (isDelayed || isWritingDisabled || profile.ChangedKeys.empty()) return true;
    return profile.File && TryToWriteChanges();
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
