#pragma once
#include <set>

#include "engine/device/StoredContent.h"

// Writes one of the two files of a MirroredDatabase. The file stays open until a write fails.
class MirroredFile {
public:
    explicit MirroredFile(std::string filePath) : path(std::move(filePath)) {}

    const std::string& GetPath() const { return path; }
    // Opens the file, which must exist. Throws on failure.
    void Open() { database = StoredContent::OpenExclusively(path); }
    // Returns false if the latest write has failed. The file is then outdated and must be rebuilt.
    bool IsOpen() const { return database != nullptr; }
    // Whether the file was deleted or renamed while it was open.
    bool HasMoved() const { return database && database->HasFileMoved(); }

    // Both functions write the texts in one transaction. If this fails, they log the error and close the file.

    // Writes only the texts with these keys. A crash during this time can damage the file.
    void Update(int64_t revision, const TextsByKey& texts, const std::set<std::string>& changedKeys);
    // Replaces the file with a new one. The old file stays complete until then.
    void Rebuild(int64_t revision, const TextsByKey& texts);

private:
    void HandleWriteError(const std::exception& error);

    std::string path;
    std::unique_ptr<Database> database;  // null if the file is not open
};
