#pragma once
#include "engine/base/ScopedHold.h"
#include "engine/device/MirroredDatabase.h"

// The file that stores the preferences. No other instance of the game can use the file while this object exists.
class ProfileFile {
public:
    // Opens or creates the file and loads its entries into `loadedTexts`. Throws on failure.
    ProfileFile(const std::string& filePath, TextsByKey& loadedTexts);

    // Writes changes. `texts` contains all entries. Throws on failure.
    void Write(const TextsByKey& texts, const std::set<std::string>& changedKeys);

private:
    void RecreateDeletedFile(const TextsByKey& texts);

    const std::string path;
    const ScopedHold lock;
    MirroredDatabase database;
    bool isDeletionReported = false;  // whether a write has failed because the file was deleted
};
