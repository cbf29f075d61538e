#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/ScopedHold.h"

// Posted after a deleted profile folder was created again. Listeners must write their own files in this folder again.
EVENT(ProfileFolderRecreated, 1011)

// Stores texts and numbers by key on the device.
namespace Preferences {

// Opens or creates the file. Returns false if it cannot be opened or repaired, or if another instance of the game uses
// it. Changes are then kept only in memory.
bool Open(const std::string& path);
void Close();
// Returns the profile's folder, which also contains other files of the game. Empty if no file is open.
std::string GetProfileFolder();
bool IsFileOpen();
// Whether the stored data was damaged, so entries may be missing. Stays true, even after a restart, until
// ClearFileDamageFlag() is called.
bool WasFileDamaged();
void ClearFileDamageFlag();

std::string GetText(const std::string& key, const std::string& defaultValue = "");
double GetNumber(const std::string& key, double defaultValue = 0);
bool HasKey(const std::string& key);
// Returns all keys that start with `prefix`, sorted.
std::vector<std::string> GetKeys(const std::string& prefix = "");

// Changes an entry in memory. Flush() writes all changes.
void Set(const std::string& key, const std::string& value);
void Set(const std::string& key, double value);
void Delete(const std::string& key);

// Writes all changes at once. During a transaction, does nothing and returns true. On failure, logs the error, returns
// false, and keeps the changes for the next write.
bool Flush();
// Delays all writes until the hold is released, then writes all changes at once. Use it for changes that belong
// together, such as a price and the purchased goods. Transactions can be nested.
ScopedHold BeginTransaction();
// Whether the last write failed, so that some changes exist only in memory.
bool HasUnsavedChanges();

// Failures that tests can simulate: another instance has locked the file, or the disk is full.
enum class SimulatedFailure { None, Locked, Full };
void SimulateFailure(SimulatedFailure failure);

// Simulates a crash during the write with this number, counted from 1. Neither this write nor any later one reaches the
// file, until Open() is called again. `onCrash` can end the process.
void SimulateCrashInWrite(
    int writeNumber, std::function<void()> onCrash = [] {});
bool HasSimulatedCrashOccurred();
// Ignores all further writes but reports success. Used in forked copies of the game, which must not change the stored
// data.
void DisableWriting();

}  // namespace Preferences
