// Reads one of the two files of a MirroredDatabase and detects damage. A file is valid if its checksum matches all its
// entries.
#include "engine/device/MirroredFile.h"

#include <filesystem>

#include "engine/base/Log.h"

namespace {
using namespace MirroredFile;

void CheckTable(Database& file) {
    const Value table = file.QueryFirst("SELECT sql FROM sqlite_schema");
    const bool hasExpectedTable = !table.IsNull() && table.FindMember("sql")->ToText() == CreateTableSql;
    if (!hasExpectedTable) throw Database::DamagedFileError("its table is missing");
}

// Calls `callback` for each readable entry. If a part of the file is damaged, first reads the entries before this part,
// and then the entries after it. Throws a DamagedFileError when the second attempt reaches the damaged part.
void ForEachReadableEntry(Database& file,
                          const std::function<void(const std::string& key, const std::string& text)>& callback) {
    const auto readRow = [&callback](const Value& row) {
        callback(row.FindMember("key")->ToText(), row.FindMember("value")->ToText());
    };
    try {
        file.ForEachRow("SELECT key, value FROM entries ORDER BY key", readRow);
    } catch (const Database::DamagedFileError&) {
        file.ForEachRow("SELECT key, value FROM entries ORDER BY key DESC", readRow);
    }
}

void ThrowIfNotWritable(Database& file) { Database::Transaction(file).Commit(); }
}  // namespace

namespace MirroredFile {

std::string FormatRevisionAndChecksum(int64_t revision, const MirroredDatabase::Texts& texts) {
    constexpr uint64_t Prime = 1099511628211;  // prime of the FNV-1a hash
    uint64_t hash = uint64_t(revision);
    // The hash has no separator between key and text. It must stay as it is, because existing files contain it.
    for (auto& [key, text] : texts)
        for (unsigned char byte : key + text) hash = (hash ^ byte) * Prime;
    return std::to_string(revision) + " " + std::to_string(hash);
}

std::unique_ptr<Database> OpenExclusively(const std::string& path) {
    auto file = std::make_unique<Database>(path);
    file->Query("PRAGMA busy_timeout = 0");
    file->Query("PRAGMA locking_mode = EXCLUSIVE");
    // The other file replaces the journal: if a crash damages this file, the other one is complete. A journal could
    // even cause damage, because SQLite would apply it to a backup that the player restores.
    file->Query("PRAGMA journal_mode = OFF");
    return file;
}

FileContent Load(const std::string& path) {
    FileContent content;
    if (!std::filesystem::exists(path)) return content;
    try {
        const std::unique_ptr<Database> file = OpenExclusively(path);
        CheckTable(*file);
        std::string revisionAndChecksum;
        ForEachReadableEntry(*file, [&](const std::string& key, const std::string& text) {
            if (key == RevisionAndChecksumKey) revisionAndChecksum = text;
            else content.Texts[key] = text;
        });
        file->ThrowIfFileDamaged();
        const int64_t revision = std::atoll(revisionAndChecksum.c_str());  // reads only the first number
        const bool isChecksumRight = revisionAndChecksum == FormatRevisionAndChecksum(revision, content.Texts);
        if (!isChecksumRight) throw Database::DamagedFileError("the checksum is wrong");
        ThrowIfNotWritable(*file);
        content.Revision = revision;
    } catch (const Database::DamagedFileError& error) {
        LogError("[MirroredDatabase] " + path + " is damaged: " + error.what());
        content.IsDamaged = true;  // `content` keeps the entries that were read before the error
    }
    return content;
}

FileContent TryToLoad(const std::string& path) {
    try {
        return Load(path);
    } catch (const std::exception& error) {
        LogError("[MirroredDatabase] " + path + " cannot be opened: " + error.what());
        const FileContent missingFile;
        return missingFile;
    }
}

}  // namespace MirroredFile
