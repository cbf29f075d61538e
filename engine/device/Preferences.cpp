// Stores texts by key. Changes stay in memory until Flush() writes all of them at once. The failures that tests can
// simulate are in SimulatedStorage.cpp.
#include "engine/device/Preferences.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/device/MirroredDatabase.h"
#include "engine/device/ProfileLock.h"
#include "engine/device/SimulatedStorage.h"

namespace {
namespace fs = std::filesystem;

std::string path;
ScopedHold profileLock;                      // prevents other instances of the game from using the file
std::unique_ptr<MirroredDatabase> database;  // null if the file could not be opened
MirroredDatabase::Texts entries;
std::set<std::string> changedKeys;  // keys changed since the last successful write
int openTransactions = 0;
bool isWritingDisabled = false;
bool hasUnsavedChanges = false;  // whether the last write failed

// Handles a profile that was deleted while the game was running. The first write after the deletion throws, so that the
// game tells the player about the failure. The next write creates the profile again.
void RecreateProfileIfDeleted() {
    if (!database->HasFileMoved()) return;
    const bool isFirstWriteSinceDeletion = !hasUnsavedChanges;
    const bool isReplacedByOtherFile = fs::exists(path);
    if (isFirstWriteSinceDeletion || isReplacedByOtherFile) throw std::runtime_error("the file was deleted");
    fs::create_directories(Preferences::GetProfileFolder());
    database->RecreateFirstFile();
    On::ProfileFolderRecreated.Post();
}

void WriteChanges() {
    SimulatedStorage::ThrowIfFull();
    RecreateProfileIfDeleted();
    const bool hasCrashed = SimulatedStorage::CrashIfPlanned();
    if (!hasCrashed) database->WriteEntries(changedKeys);
}

// Returns false and logs the error if the write fails.
bool TryToWriteChanges() {
    try {
        WriteChanges();
        return true;
    } catch (const std::exception& error) {
        LogError(std::string("[Preferences] Write failed, changes are kept for the next one: ") + error.what());
        return false;
    }
}

// Continues without a file, so that changes are kept only in memory. `path` stays set, because the game still writes
// other files to the same folder.
void ContinueInMemory() {
    entries.clear();
    profileLock.Release();
}
}  // namespace

namespace Preferences {

bool Open(const std::string& newPath) {
    Close();
    path = newPath;
    try {
        SimulatedStorage::LockForOtherInstance(path);
        profileLock = LockProfile(path);
        database = std::make_unique<MirroredDatabase>(path, entries);
        return true;
    } catch (const std::exception& error) {
        LogError("[Preferences] Changes cannot be saved: " + path + ": " + error.what());
        ContinueInMemory();
        return false;
    }
}

std::string GetProfileFolder() { return fs::path(path).parent_path(); }

void Close() {
    database = nullptr;
    profileLock.Release();
    path.clear();
    entries.clear();
    changedKeys.clear();
    hasUnsavedChanges = false;
    SimulatedStorage::CancelCrash();
}

bool IsFileOpen() { return database != nullptr; }
bool WasFileDamaged() { return HasKey(MirroredDatabase::DamageKey); }
void ClearFileDamageFlag() { Delete(MirroredDatabase::DamageKey); }
bool HasUnsavedChanges() { return hasUnsavedChanges; }

std::string GetText(const std::string& key, const std::string& defaultValue) {
    auto entry = entries.find(key);
    return entry == entries.end() ? defaultValue : entry->second;
}

double GetNumber(const std::string& key, double defaultValue) {
    double number;
    const bool isNumber = Value(GetText(key)).ToNumber(number);
    return isNumber ? number : defaultValue;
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
    if (!database || HasSimulatedCrashOccurred()) return false;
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
