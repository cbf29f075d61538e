#include "engine/device/MirroredFile.h"

#include <filesystem>

#include "engine/base/Log.h"

namespace {
using namespace MirroredFile;

int64_t ParseRevision(const std::string& revisionAndChecksum) { return std::atoll(revisionAndChecksum.c_str()); }

void CheckTable(Database& file) {
    const Value table = file.QueryFirst("SELECT sql FROM sqlite_schema");
    const bool hasExpectedTable = !table.IsNull() && table.FindMember("sql")->ToText() == CreateTableSql;
    if (!hasExpectedTable) throw Database::DamagedFileError("its table is missing");
}

// Calls `callback` for each readable row. If a part of the file is damaged, first reads the rows before this part, and
// then the rows after it. Throws a DamagedFileError when the second attempt reaches the damaged part.
void ForEachReadableRow(Database& file, const std::function<void(const Value& row)>& callback) {
    try {
        file.ForEachRow("SELECT key, value FROM entries ORDER BY key", callback);
    } catch (const Database::DamagedFileError&) {
        file.ForEachRow("SELECT key, value FROM entries ORDER BY key DESC", callback);
    }
}

// Reads all entries into `readableTexts` and returns the file's revision. If the file is damaged, reads only the
// readable entries and throws a Database::DamagedFileError.
int64_t ReadTextsAndRevision(Database& file, MirroredDatabase::Texts& readableTexts) {
    CheckTable(file);
    std::string revisionAndChecksum;
    ForEachReadableRow(file, [&](const Value& row) {
        const std::string key = row.FindMember("key")->ToText();
        const std::string text = row.FindMember("value")->ToText();
        if (key == RevisionAndChecksumKey) revisionAndChecksum = text;
        else readableTexts[key] = text;
    });
    file.ThrowIfFileDamaged();
    const int64_t revision = ParseRevision(revisionAndChecksum);
    const bool isChecksumRight = revisionAndChecksum == FormatRevisionAndChecksum(revision, readableTexts);
    if (!isChecksumRight) throw Database::DamagedFileError("the checksum is wrong");
    return revision;
}

void ThrowIfNotWritable(Database& file) { Database::Transaction(file).Commit(); }
}  // namespace

namespace MirroredFile {

std::string FormatRevisionAndChecksum(int64_t revision, const MirroredDatabase::Texts& texts) {
    constexpr uint64_t Prime = 1099511628211;  // prime of the FNV-1a hash
    uint64_t hash = uint64_t(revision);
    for (auto& [key, text] : texts)
        for (unsigned char byte : key + text) hash = (hash ^ byte) * Prime;
    return std::to_string(revision) + " " + std::to_string(hash);
}

std::unique_ptr<Database> OpenExclusively(const std::string& path) {
    auto file = std::make_unique<Database>(path);
    for (const char* setting :
         {"PRAGMA busy_timeout = 0", "PRAGMA locking_mode = EXCLUSIVE", "PRAGMA journal_mode = OFF"})
        file->Query(setting);
    return file;
}

FileContent LoadWritableFile(const std::string& path) {
    const FileContent missingFile;
    if (!std::filesystem::exists(path)) return missingFile;
    MirroredDatabase::Texts readableTexts;
    try {
        std::unique_ptr<Database> file = OpenExclusively(path);
        const int64_t revision = ReadTextsAndRevision(*file, readableTexts);
        ThrowIfNotWritable(*file);
        return {.Revision = revision, .Texts = readableTexts};
    } catch (const Database::DamagedFileError& error) {
        LogError("[MirroredDatabase] " + path + " is damaged: " + error.what());
        return {.IsDamaged = true, .Texts = readableTexts};
    }
}

FileContent LoadFileIfWritable(const std::string& path) {
    try {
        return LoadWritableFile(path);
    } catch (const std::exception& error) {
        LogError("[MirroredDatabase] " + path + " cannot be opened: " + error.what());
        const FileContent missingFile;
        return missingFile;
    }
}

}  // namespace MirroredFile
