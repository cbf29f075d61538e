#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/device/Database.h"

using TextsByKey = std::map<std::string, std::string>;

// The content of one of the two files of a MirroredDatabase.
struct StoredContent {
    static constexpr const char* CreateTableSql =
        "CREATE TABLE entries (key TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID";
    static constexpr const char* SealKey = "Seal";  // key of the entry that contains the result of GetSeal()

    std::optional<int64_t> Revision;  // how often the file was written; nullopt if the file is missing or damaged
    bool IsDamaged = false;
    TextsByKey Texts;  // if damaged, only the readable entries

    bool IsValid() const { return Revision.has_value(); }
    bool operator==(const StoredContent&) const = default;

    // Loads a file. Throws if the file exists but cannot be opened or written.
    static StoredContent Load(const std::string& path);
    // Like Load(), but treats a file that cannot be opened or written as missing.
    static StoredContent LoadOrIgnore(const std::string& path);

    // Returns a string such as "12 8034…". The first number is the revision. The second number is a checksum of the
    // revision and all texts, so that a damaged file can be recognized.
    static std::string GetSeal(int64_t revision, const TextsByKey& texts);
    // Opens a file for exclusive use.
    static std::unique_ptr<Database> OpenExclusively(const std::string& path);
};
