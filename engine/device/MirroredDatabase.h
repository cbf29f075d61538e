#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>

#include "engine/device/Database.h"

// Stores strings by key in two identical SQLite files, PATH and PATH.twin. The files are written one after the other,
// so a crash can damage only one of them. When the database is opened, the valid file with more writes is used, and the
// other file is rebuilt from this file.
class MirroredDatabase {
public:
    using Texts = std::map<std::string, std::string>;
    // This key exists if both files were damaged, so entries may be missing.
    static constexpr const char* DamageKey = "WasDamaged";

    // Loads all entries into `loadedTexts`. To change entries, change `loadedTexts` and call WriteEntries(). So
    // `loadedTexts` must outlive this object. Throws if the files can be neither read nor created.
    MirroredDatabase(const std::string& path, Texts& loadedTexts);

    // Writes the entries with these keys to both files, in one transaction per file. Throws if both writes fail. If
    // only one write fails, its file is rebuilt at the next write.
    void WriteEntries(const std::set<std::string>& changedKeys);
    // Whether the first of the two files was deleted or renamed while it was open.
    bool HasFileMoved() const { return first.File && first.File->HasFileMoved(); }
    // Creates the first of the two files again and writes all entries to it, for example after the file was deleted.
    void RecreateFirstFile() { RebuildFile(first); }

private:
    struct DatabaseFile {
        std::string Path;
        std::unique_ptr<Database> File;  // null if the file is outdated and must be rebuilt
    };
    void OpenOrRebuildFile(DatabaseFile& target, bool isUpToDate);
    void UpdateOrRebuildFile(DatabaseFile& target, const DatabaseFile& backup,
                             const std::set<std::string>& changedKeys);
    void UpdateFile(DatabaseFile& target, const std::set<std::string>& changedKeys);
    void RebuildFile(DatabaseFile& target);
    // Logs the error and closes the file, so that it is rebuilt at the next write.
    void HandleWriteError(DatabaseFile& failedFile, const std::exception& error);
    void ThrowIfBothFilesFailed() const;
    std::unique_ptr<Database> CreateDatabase(const std::string& path) const;
    void WriteNewFile(const std::string& path) const;
    void WriteEntriesTo(Database& file, const std::set<std::string>& keys) const;

    const Texts& callerTexts;  // the `loadedTexts` of the constructor
    int64_t revision = 0;      // how often the files were written
    DatabaseFile first, twin;
};
