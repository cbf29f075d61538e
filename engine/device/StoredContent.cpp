// Loads one of the two files of a MirroredDatabase, and detects damage. Each file contains its entries and a seal. The
// seal is a text such as "12 8034…": the file was written 12 times, and 8034… is the checksum of all other entries.
//
// A damaged file is no failure. Its readable entries are returned, because the other file may be damaged, too.
#include "engine/device/StoredContent.h"

#include <filesystem>
#include <functional>

#include "engine/base/Log.h"

namespace {
void ThrowIfTableMissing(Database& file) {
    const Value table = file.QueryFirst("SELECT sql FROM sqlite_schema");
    const bool hasExpectedTable = !table.IsNull() && table.FindMember("sql")->ToText() == StoredContent::CreateTableSql;
    if (!hasExpectedTable) throw Database::DamagedFileError("its table is missing");
}

// Tries an empty transaction, which fails on a read-only file. Such a file is not damaged: the game just cannot use it.
void ThrowIfNotWritable(Database& file) { Database::Transaction(file).Commit(); }

// Calls `addEntry` for all entries. If a part of the file is damaged, calls it for all readable entries, some of them
// twice. In this case, it can return normally, but the checksum then reveals the damage.
void ReadEntries(Database& file, const std::function<void(const Value&)>& addEntry) {
    try {
        file.ForEachRow("SELECT key, value FROM entries ORDER BY key", addEntry);
    } catch (const Database::DamagedFileError&) {
        // Reading has ended at the damaged part. So read the entries behind this part from the other end.
        file.ForEachRow("SELECT key, value FROM entries ORDER BY key DESC", addEntry);
    }
}

// Returns the revision in a seal. Throws if the checksum does not fit to the texts.
int64_t VerifySealAndGetRevision(const std::string& seal, const TextsByKey& texts) {
    const std::string firstNumber = seal.substr(0, seal.find(' '));
    const int64_t revision = std::atoll(firstNumber.c_str());
    const bool isIntact = seal == StoredContent::GetSeal(revision, texts);
    if (!isIntact) throw Database::DamagedFileError("the checksum is wrong");
    return revision;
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

StoredContent StoredContent::Load(const std::string& path) {
    StoredContent content;
    if (!std::filesystem::exists(path)) return content;
    try {
        const std::unique_ptr<Database> file = OpenExclusively(path);
        ThrowIfTableMissing(*file);
        std::string seal;
        ReadEntries(*file, [&](const Value& row) {
            const std::string key = row.FindMember("key")->ToText(), text = row.FindMember("value")->ToText();
            if (key == SealKey) seal = text;
            else content.Texts[key] = text;
        });
        file->ThrowIfFileDamaged();
        const int64_t revision = VerifySealAndGetRevision(seal, content.Texts);
        ThrowIfNotWritable(*file);
        content.Revision = revision;  // set at the end, because content with a revision is valid
    } catch (const Database::DamagedFileError& error) {
        LogError("[StoredContent] " + path + " is damaged: " + error.what());
        content.IsDamaged = true;  // the entries that were readable stay in `content`
    }
    return content;
}

StoredContent StoredContent::LoadOrIgnore(const std::string& path) {
    try {
        return Load(path);
    } catch (const std::exception& error) {
        LogError("[StoredContent] " + path + " cannot be opened: " + error.what());
        return {};
    }
}
