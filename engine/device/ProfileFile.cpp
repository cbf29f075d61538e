// Stores the preferences in a MirroredDatabase. The calls of SimulatedStorage do nothing outside of tests.
#include "engine/device/ProfileFile.h"

#include <filesystem>

#include "engine/device/Preferences.h"
#include "engine/device/ProfileLock.h"
#include "engine/device/SimulatedStorage.h"

namespace {
ScopedHold LockForThisInstance(const std::string& path) {
    SimulatedStorage::LockForOtherInstance(path);
    return LockProfile(path);
}
}  // namespace

ProfileFile::ProfileFile(const std::string& filePath, TextsByKey& loadedTexts)
    : path(filePath), lock(LockForThisInstance(filePath)), database(filePath, loadedTexts) {}

void ProfileFile::Write(const TextsByKey& texts, const std::set<std::string>& changedKeys) {
    SimulatedStorage::ThrowIfCrashed();
    SimulatedStorage::ThrowIfFull();
    if (database.HasFileMoved()) RecreateDeletedFile(texts);
    SimulatedStorage::CrashIfPlanned();
    database.WriteEntries(texts, changedKeys);
}

// The first write after the deletion fails, so that the game tells the player about it. The next write creates the
// profile again.
void ProfileFile::RecreateDeletedFile(const TextsByKey& texts) {
    const bool isReplacedByOtherFile = std::filesystem::exists(path);
    const bool isFirstWriteSinceDeletion = !std::exchange(isDeletionReported, true);
    if (isFirstWriteSinceDeletion || isReplacedByOtherFile) throw std::runtime_error("the file was deleted");
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    database.RecreateFirstFile(texts);
    isDeletionReported = false;
    On::ProfileFolderRecreated.Post();
}
