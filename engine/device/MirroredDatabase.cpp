#include "engine/device/MirroredDatabase.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/Log.h"

namespace fs = std::filesystem;

namespace {
constexpr const char* CreateTableSql = "CREATE TABLE entries (key TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID";
const std::string SealKey = "Seal";  // key of the row with the write count and the checksum

std::string ComputeSeal(int64_t writes, const MirroredDatabase::Texts& texts) {
    constexpr uint64_t Prime = 1099511628211;  // prime of the FNV-1a hash
    uint64_t hash = uint64_t(writes);
    for (auto& [key, text] : texts)
        for (unsigned char byte : key + text) hash = (hash ^ byte) * Prime;
    return std::to_string(writes) + " " + std::to_string(hash);
}

// Opens a file for exclusive use and without a journal. A journal could be applied by mistake to a backup that the
// player restores.
std::unique_ptr<Database> OpenExclusively(const std::string& path) {
    auto file = std::make_unique<Database>(path);
    for (const char* setting :
         {"PRAGMA busy_timeout = 0", "PRAGMA locking_mode = EXCLUSIVE", "PRAGMA journal_mode = OFF"})
        file->Query(setting);
    return file;
}

// The content of one of the two mirrored files.
struct FileContent {
    static constexpr int64_t Missing = -2, Damaged = -1;  // special values of Writes
    int64_t Writes = Missing;
    MirroredDatabase::Texts Texts;  // if damaged, only the readable entries
    bool operator==(const FileContent&) const = default;
};

FileContent ReadContent(const std::string& path) {
    FileContent content;
    if (!fs::exists(path)) return content;
    content.Writes = FileContent::Damaged;
    std::string seal;
    auto readRow = [&](const Value& row) {
        std::string key = row.FindMember("key")->ToText();
        std::string text = row.FindMember("value")->ToText();
        if (key == SealKey) seal = text;
        else content.Texts[key] = text;
    };
    try {
        std::unique_ptr<Database> file = OpenExclusively(path);
        Value table = file->QueryFirst("SELECT sql FROM sqlite_schema");
        if (table.IsNull() || table.FindMember("sql")->ToText() != CreateTableSql)
            throw Database::Damaged("its table is missing");
        try {
            file->ForEachRow("SELECT key, value FROM entries ORDER BY key", readRow);
        } catch (const Database::Damaged&) {  // read backwards to get the entries behind the damage
            file->ForEachRow("SELECT key, value FROM entries ORDER BY key DESC", readRow);
        }
        file->CheckIntegrity();
        int64_t writes = std::atoll(seal.c_str());
        if (seal != ComputeSeal(writes, content.Texts)) throw Database::Damaged("the checksum is wrong");
        Database::Transaction(*file).Commit();  // throws if the file is not writable
        content.Writes = writes;
    } catch (const Database::Damaged& error) {
        LogError("[MirroredDatabase] " + path + " is damaged: " + error.what());
    }
    return content;
}

// Reads the second file. If it cannot be opened but the first file is valid, treats it as missing.
FileContent ReadTwinContent(const std::string& path, const FileContent& first) {
    try {
        return ReadContent(path);
    } catch (const std::exception& error) {
        if (first.Writes < 0) throw;
        LogError("[MirroredDatabase] " + path + " cannot be opened: " + error.what());
        return {};
    }
}

// Merges the readable entries of two damaged files.
FileContent MergeDamaged(FileContent first, FileContent second) {
    first.Texts.merge(second.Texts);
    first.Texts[MirroredDatabase::DamageKey] = "1";
    return first;
}

// Keeps a damaged file under another name, for a later repair.
void BackUpDamagedFile(const std::string& damaged) {
    std::error_code ignoredError;
    fs::create_hard_link(damaged, damaged + ".damaged", ignoredError);
}
}  // namespace

MirroredDatabase::MirroredDatabase(const std::string& path, Texts& texts)
    : texts(texts), first{path}, twin{path + ".twin"} {
    const FileContent firstContent = ReadContent(first.Path), twinContent = ReadTwinContent(twin.Path, firstContent);
    FileContent best = twinContent.Writes > firstContent.Writes ? twinContent : firstContent;
    if (best.Writes == FileContent::Damaged) {
        best = MergeDamaged(firstContent, twinContent);
        BackUpDamagedFile(first.Path);
        BackUpDamagedFile(twin.Path);
    }
    best.Writes = std::max<int64_t>(best.Writes, 0);

    texts = best.Texts;
    writes = best.Writes;
    if (firstContent == best) first.File = OpenExclusively(first.Path);
    if (twinContent == best) twin.File = OpenExclusively(twin.Path);
    if (!first.File) UpdateOrRebuildFile(first, twin, {});
    if (!twin.File) UpdateOrRebuildFile(twin, first, {});
    ThrowIfBothFilesFailed();
}

void MirroredDatabase::WriteEntries(const std::set<std::string>& changedKeys) {
    writes++;
    // If somebody copies the folder during a write, the copy contains at least one complete file, because the twin is
    // written first and copied last.
    UpdateOrRebuildFile(twin, first, changedKeys);
    UpdateOrRebuildFile(first, twin, changedKeys);
    ThrowIfBothFilesFailed();
}

// Updates the target in place only if the other file is valid, because a crash can interrupt the write. Otherwise,
// replaces the target with a new file.
void MirroredDatabase::UpdateOrRebuildFile(DatabaseFile& target, const DatabaseFile& other,
                                           const std::set<std::string>& changedKeys) {
    bool isOpen = target.File && !target.File->HasFileMoved();
    try {
        if (isOpen && other.File) WriteEntriesTo(*target.File, changedKeys);
        else target.File = CreateFile(target.Path);
    } catch (const std::exception& error) {
        LogError("[MirroredDatabase] " + target.Path + " will be rebuilt at the next write: " + error.what());
        target.File = nullptr;
    }
}

void MirroredDatabase::ThrowIfBothFilesFailed() const {
    if (!first.File && !twin.File) throw std::runtime_error("neither of the two files can be written");
}

// Creates a complete file under a temporary name, then replaces the old file with it.
std::unique_ptr<Database> MirroredDatabase::CreateFile(const std::string& path) const {
    const std::string temporaryPath = path + ".new";
    std::remove(temporaryPath.c_str());
    std::set<std::string> allKeys;
    for (auto& [key, text] : texts) allKeys.insert(key);
    {
        auto file = OpenExclusively(temporaryPath);
        file->Query(CreateTableSql);
        WriteEntriesTo(*file, allKeys);
    }
    fs::rename(temporaryPath, path);
    return OpenExclusively(path);
}

void MirroredDatabase::WriteEntriesTo(Database& file, const std::set<std::string>& keys) const {
    Database::Transaction transaction(file);
    for (const std::string& key : keys) {
        auto entry = texts.find(key);
        if (entry == texts.end()) file.Query("DELETE FROM entries WHERE key = ?", {key});
        else file.Query("REPLACE INTO entries VALUES (?, ?)", {key, entry->second});
    }
    file.Query("REPLACE INTO entries VALUES (?, ?)", {SealKey, ComputeSeal(writes, texts)});
    transaction.Commit();
}
