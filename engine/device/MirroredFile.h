#pragma once
#include <optional>

#include "engine/device/MirroredDatabase.h"

// One of the two identical files of a MirroredDatabase.
namespace MirroredFile {

constexpr const char* CreateTableSql = "CREATE TABLE entries (key TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID";
constexpr const char* RevisionAndChecksumKey = "Seal";  // entry with the result of FormatRevisionAndChecksum()

// Returns a string such as "12 8034…". The first number is the file's revision. The second number is a checksum of the
// revision and all entries.
std::string FormatRevisionAndChecksum(int64_t revision, const MirroredDatabase::Texts& texts);

// Opens a file for exclusive use.
std::unique_ptr<Database> OpenExclusively(const std::string& path);

// The content of a file.
struct FileContent {
    std::optional<int64_t> Revision;  // how often the file was written; nullopt if the file is missing or damaged
    bool IsDamaged = false;
    MirroredDatabase::Texts Texts;  // if damaged, only the readable entries

    bool IsValid() const { return Revision.has_value(); }
    bool operator==(const FileContent&) const = default;
};

// Loads a file. Throws if the file exists but cannot be opened or written.
FileContent Load(const std::string& path);
// Like Load(), but treats a file that cannot be opened or written as missing.
FileContent TryToLoad(const std::string& path);

}  // namespace MirroredFile
