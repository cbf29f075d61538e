// Stores texts by key. Changes stay in memory until Flush() writes all of them at once. Tests can simulate a full
// disk, a crash and a second instance of the game.
#include "engine/device/Preferences.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/device/MirroredDatabase.h"

namespace {
namespace fs = std::filesystem;

std::string path;
ScopedHold profileLock;                      // prevents other instances of the game from using the file
std::unique_ptr<MirroredDatabase> database;  // null if the file could not be opened
MirroredDatabase::Texts entries;
std::set<std::string> changedKeys;  // keys changed since the last successful write
int openTransactions = 0;
int writesUntilSimulatedCrash = 0;  // 0 = no simulated crash
std::function<void()> onSimulatedCrash;
bool hasSimulatedCrash = false;
bool isWritingDisabled = false;
bool hasUnsavedChanges = false;
Preferences::SimulatedFailure simulatedFailure = Preferences::SimulatedFailure::None;
ScopedHold otherInstanceLock;  // set while a test simulates another instance of the game

// Locks the profile for this instance of the game. Throws if another instance uses it.
ScopedHold LockProfile() {
    int lock = open((path + ".lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    if (lock < 0) throw std::runtime_error("its folder is not writable");
    ScopedHold unlocking([lock] { close(lock); });
    if (flock(lock, LOCK_EX | LOCK_NB) != 0) throw std::runtime_error("another instance of the game uses it");
    return unlocking;
}

// Handles a profile that was deleted while the game was running. The first write after the deletion throws, so that the
// player is informed. The next write creates the profile again.
void RecreateProfileIfDeleted() {
    if (!database->HasFileMoved()) return;
    const bool isPlayerInformed = hasUnsavedChanges;
    const bool isReplacedByOtherFile = fs::exists(path);
    if (!isPlayerInformed || isReplacedByOtherFile) throw std::runtime_error("the file was deleted");
    fs::create_directories(Preferences::GetProfileFolder());
    database->RecreateFirstFile();
    On::ProfileFolderRecreated.Post();
}

void WriteChanges() {
    if (simulatedFailure == Preferences::SimulatedFailure::Full) throw std::runtime_error("the disk is full");
    RecreateProfileIfDeleted();
    const bool isCrashPlanned = writesUntilSimulatedCrash > 0;
    if (isCrashPlanned) writesUntilSimulatedCrash--;
    hasSimulatedCrash = isCrashPlanned && writesUntilSimulatedCrash == 0;
    if (hasSimulatedCrash) onSimulatedCrash();
    else database->WriteEntries(changedKeys);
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

// Locks the profile as another instance of the game would do, if a test simulates this failure.
void LockProfileForSimulatedInstance() {
    const bool isSimulated = simulatedFailure == Preferences::SimulatedFailure::Locked;
    if (isSimulated && !otherInstanceLock) otherInstanceLock = LockProfile();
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
        LockProfileForSimulatedInstance();
        profileLock = LockProfile();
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
    writesUntilSimulatedCrash = 0;
    hasSimulatedCrash = false;
}

bool IsFileOpen() { return database != nullptr; }
bool WasFileDamaged() { return HasKey(MirroredDatabase::DamageKey); }
void ClearFileDamageFlag() { Delete(MirroredDatabase::DamageKey); }
bool HasUnsavedChanges() { return hasUnsavedChanges; }

void SimulateFailure(SimulatedFailure failure) {
    simulatedFailure = failure;
    otherInstanceLock.Release();
}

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
    if (!database || hasSimulatedCrash) return false;
    hasUnsavedChanges = !TryToWriteChanges();
    const bool isWritten = !hasUnsavedChanges && !hasSimulatedCrash;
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

void SimulateCrashInWrite(int writeNumber, std::function<void()> onCrash) {
    writesUntilSimulatedCrash = writeNumber;
    onSimulatedCrash = std::move(onCrash);
}
bool HasSimulatedCrashOccurred() { return hasSimulatedCrash; }
void DisableWriting() { isWritingDisabled = true; }

}  // namespace Preferences
