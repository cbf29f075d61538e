#pragma once
#include "engine/device/MirroredFile.h"

// Stores texts by key in two identical SQLite files, PATH and PATH.twin. The files are written one after the other, so
// a crash can damage only one of them. When the database is opened, the valid file with more writes is used, and the
// other file is rebuilt from this file.
class MirroredDatabase {
public:
    // This key exists if both files were damaged, so entries may be missing.
    static constexpr const char* DamageKey = "WasDamaged";

    // Opens or creates the files and loads their entries into `loadedTexts`. Throws if the files can be neither read
    // nor created.
    MirroredDatabase(const std::string& path, TextsByKey& loadedTexts);

    // Writes changes to both files. `texts` contains all entries. Throws if both writes fail. If only one write fails,
    // its file is rebuilt at the next write.
    void WriteEntries(const TextsByKey& texts, const std::set<std::string>& changedKeys);
    // Whether the first of the two files was deleted or renamed while it was open.
    bool HasFileMoved() const { return first.HasMoved(); }
    // Creates the first of the two files again, for example after it was deleted.
    void RecreateFirstFile(const TextsByKey& texts) { first.Rebuild(revision, texts); }

private:
    void OpenOrRebuild(MirroredFile& file, const StoredContent& content, const StoredContent& latestContent);
    void UpdateOrRebuild(MirroredFile& file, const MirroredFile& backup, const TextsByKey& texts,
                         const std::set<std::string>& changedKeys);
    void ThrowIfBothFilesFailed() const;

    int64_t revision = 0;  // how often the files were written
    MirroredFile first, twin;
};
