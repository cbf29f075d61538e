// Reads one of the two files of a MirroredDatabase, and detects damage. Each file contains its entries and a seal. The
// seal is a text such as "12 8034…": the file was written 12 times, and 8034… is the checksum of all other entries.
//
// A damaged file is no failure: its readable entries are returned, because the other file may be damaged, too.
#include "engine/device/StoredContent.h"

#include <filesystem>

#include "engine/base/Log.h"

namespace {
void ThrowIfTableMissing(Database& file) {
    const Value table = file.QueryFirst("SELECT sql FROM sqlite_schema");
    const bool hasExpectedTable = !table.IsNull() && table.FindMember("sql")->ToText() == StoredContent::CreateTableSql;
    if (!hasExpectedTable) throw Database::DamagedFileError("its table is missing");
}

void ThrowIfNotWritable(Database& file) { Database::Transaction(file).Commit(); }

// Adds all readable entries to `texts`, except for the seal. Returns the seal. Throws if a part of the file is damaged.
std::string ReadEntries(Database& file, TextsByKey& texts) {
    std::string seal;
    auto addEntry = [&](const Value& row) {
        const std::string key = row.FindMember("key")->ToText(), text = row.FindMember("value")->ToText();
        if (key == StoredContent::SealKey) seal = text;
        else texts[key] = text;
    };
    try {
        file.ForEachRow("SELECT key, value FROM entries ORDER BY key", addEntry);
    } catch (const Database::DamagedFileError&) {
        // Reading always ends at the damaged part. So the entries behind this part are read from the other end. This
        // usually throws again at the same part.
        file.ForEachRow("SELECT key, value FROM entries ORDER BY key DESC", addEntry);
    }
    return seal;
}
// Reads a whole file. Throws DamagedFileError if a part of it is damaged; `content` then has the readable entries, but
// no revision.
void ReadContent(const std::string& path, StoredContent& content) {
    const std::unique_ptr<Database> file = StoredContent::OpenExclusively(path);
    ThrowIfTableMissing(*file);
    const std::string seal = ReadEntries(*file, content.Texts);
    file->ThrowIfFileDamaged();
    const int64_t revision = std::atoll(seal.c_str());  // reads only the first number
    const bool isSealIntact = seal == StoredContent::GetSeal(revision, content.Texts);
    if (!isSealIntact) throw Database::DamagedFileError("the checksum is wrong");
    ThrowIfNotWritable(*file);
    content.Revision = revision;
}
}  // namespace

std::string StoredContent::GetSeal(int64_t revision, const TextsByKey& texts) {
    constexpr uint64_t prime = 1099511628211;  // of the FNV-1a hash
    uint64_t hash = uint64_t(revision);
    // The hash has no separator between key and text. It must stay as it is, because existing files contain it.
    for (auto& [key, text] : texts)
        for (unsigned char byte : key + text) hash = (hash ^ byte) * prime;
    return std::to_string(revision) + " " + std::to_string(hash);
}

std::unique_ptr<Database> StoredContent::OpenExclusively(const std::string& path) {
    auto file = std::make_unique<Database>(path);
    file->Query("PRAGMA busy_timeout = 0");
    file->Query("PRAGMA locking_mode = EXCLUSIVE");
    // The other file replaces the journal: if a crash damages this file, the other one is complete. A journal could
    // even cause damage, because SQLite would apply it to a backup that the player restores.
    file->Query("PRAGMA journal_mode = OFF");
    return file;
}

StoredContent StoredContent::LoadWritableFile(const std::string& path) {
    StoredContent content;
    if (!std::filesystem::exists(path)) return content;
    try {
        ReadContent(path, content);
    } catch (const Database::DamagedFileError& error) {
        LogError("[MirroredDatabase] " + path + " is damaged: " + error.what());
        content.IsDamaged = true;
    }
    return content;
}

StoredContent StoredContent::LoadIfPossible(const std::string& path) {
    try {
        return LoadWritableFile(path);
    } catch (const std::exception& error) {
        LogError("[MirroredDatabase] " + path + " cannot be opened: " + error.what());
        return {};
    }
}
