#include "engine/device/MirroredDatabase.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/Log.h"

namespace fs = std::filesystem;

namespace {
constexpr const char* CreateTableSql = "CREATE TABLE entries (key TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID";
const std::string SealKey = "Seal";  // key of the row with the write count and the checksum

std::string ComputeSeal(int64_t writeCount, const MirroredDatabase::Texts& texts) {
    constexpr uint64_t Prime = 1099511628211;  // prime of the FNV-1a hash
    uint64_t hash = uint64_t(writeCount);
    for (auto& [key, text] : texts)
        for (unsigned char byte : key + text) hash = (hash ^ byte) * Prime;
    return std::to_string(writeCount) + " " + std::to_string(hash);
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
    static constexpr int64_t Missing = -2, Damaged = -1;  // special values of WriteCount
    int64_t WriteCount = Missing;
    MirroredDatabase::Texts Texts;  // if damaged, only the readable entries
};

void CheckTable(Database& file) {
    const Value table = file.QueryFirst("SELECT sql FROM sqlite_schema");
    const bool hasExpectedTable = !table.IsNull() && table.FindMember("sql")->ToText() == CreateTableSql;
    if (!hasExpectedTable) throw Database::Damaged("its table is missing");
}

// Reads the rows before a damaged part of the file, and then the rows behind it.
void ForEachReadableRow(Database& file, const std::function<void(const Value& row)>& callback) {
    try {
        file.ForEachRow("SELECT key, value FROM entries ORDER BY key", callback);
    } catch (const Database::Damaged&) {
        file.ForEachRow("SELECT key, value FROM entries ORDER BY key DESC", callback);
    }
}

// Reads all entries into `texts` and returns the file's write count. Throws Database::Damaged if the file is damaged.
// `texts` then contains the readable entries.
int64_t ReadEntries(Database& file, MirroredDatabase::Texts& texts) {
    CheckTable(file);
    std::string seal;
    ForEachReadableRow(file, [&](const Value& row) {
        const std::string key = row.FindMember("key")->ToText();
        const std::string text = row.FindMember("value")->ToText();
        if (key == SealKey) seal = text;
        else texts[key] = text;
    });
    file.CheckIntegrity();
    const int64_t writeCount = std::atoll(seal.c_str());
    if (seal != ComputeSeal(writeCount, texts)) throw Database::Damaged("the checksum is wrong");
    return writeCount;
}

void ThrowIfNotWritable(Database& file) { Database::Transaction(file).Commit(); }

FileContent ReadContent(const std::string& path) {
    if (!fs::exists(path)) return {.WriteCount = FileContent::Missing};
    FileContent content;
    try {
        std::unique_ptr<Database> file = OpenExclusively(path);
        content.WriteCount = ReadEntries(*file, content.Texts);
        ThrowIfNotWritable(*file);
    } catch (const Database::Damaged& error) {
        content.WriteCount = FileContent::Damaged;
        LogError("[MirroredDatabase] " + path + " is damaged: " + error.what());
    }
    return content;
}

// Reads the second file. If it cannot be opened but the first file is valid, treats it as missing.
FileContent ReadTwinContent(const std::string& path, const FileContent& firstContent) {
    try {
        return ReadContent(path);
    } catch (const std::exception& error) {
        const bool isFirstValid = firstContent.WriteCount >= 0;
        if (!isFirstValid) throw;
        LogError("[MirroredDatabase] " + path + " cannot be opened: " + error.what());
        return {.WriteCount = FileContent::Missing};
    }
}

// Merges the readable entries of two damaged files.
MirroredDatabase::Texts MergeDamagedTexts(MirroredDatabase::Texts first, MirroredDatabase::Texts twin) {
    first.merge(twin);
    first[MirroredDatabase::DamageKey] = "1";
    return first;
}

// Keeps a damaged file under another name, for a later repair.
void BackUpDamagedFile(const std::string& path) {
    std::error_code ignoredError;
    fs::create_hard_link(path, path + ".damaged", ignoredError);
}
}  // namespace

MirroredDatabase::MirroredDatabase(const std::string& path, Texts& texts)
    : texts(texts), first{path}, twin{path + ".twin"} {
    const FileContent firstContent = ReadContent(first.Path);
    const FileContent twinContent = ReadTwinContent(twin.Path, firstContent);
    const FileContent& latest = twinContent.WriteCount > firstContent.WriteCount ? twinContent : firstContent;
    const bool needsRepair = latest.WriteCount == FileContent::Damaged;
    if (needsRepair) {
        BackUpDamagedFile(first.Path);
        BackUpDamagedFile(twin.Path);
    }
    texts = needsRepair ? MergeDamagedTexts(firstContent.Texts, twinContent.Texts) : latest.Texts;
    writeCount = std::max<int64_t>(latest.WriteCount, 0);

    const auto isUpToDate = [&](const FileContent& content) {
        return content.WriteCount == writeCount && content.Texts == texts;
    };
    if (isUpToDate(firstContent)) first.File = OpenExclusively(first.Path);
    if (isUpToDate(twinContent)) twin.File = OpenExclusively(twin.Path);
    if (!first.File) RebuildFile(first);
    if (!twin.File) RebuildFile(twin);
    ThrowIfBothFilesFailed();
}

void MirroredDatabase::WriteEntries(const std::set<std::string>& changedKeys) {
    writeCount++;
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
    const bool isTargetOpen = target.File && !target.File->HasFileMoved();
    const bool isOtherFileValid = other.File != nullptr;
    if (!isTargetOpen || !isOtherFileValid) {
        RebuildFile(target);
        return;
    }
    try {
        WriteEntriesTo(*target.File, changedKeys);
    } catch (const std::exception& error) {
        CloseUntilNextWrite(target, error);
    }
}

void MirroredDatabase::RebuildFile(DatabaseFile& target) {
    try {
        target.File = CreateFile(target.Path);
    } catch (const std::exception& error) {
        CloseUntilNextWrite(target, error);
    }
}

void MirroredDatabase::CloseUntilNextWrite(DatabaseFile& failedFile, const std::exception& error) {
    LogError("[MirroredDatabase] " + failedFile.Path + " will be rebuilt at the next write: " + error.what());
    failedFile.File = nullptr;
}

void MirroredDatabase::ThrowIfBothFilesFailed() const {
    if (!first.File && !twin.File) throw std::runtime_error("neither of the two files can be written");
}

// Creates a complete file under a temporary name, then replaces the old file with it.
std::unique_ptr<Database> MirroredDatabase::CreateFile(const std::string& path) const {
    const std::string temporaryPath = path + ".new";
    std::remove(temporaryPath.c_str());
    WriteNewFile(temporaryPath);
    fs::rename(temporaryPath, path);
    return OpenExclusively(path);
}

void MirroredDatabase::WriteNewFile(const std::string& path) const {
    std::set<std::string> allKeys;
    for (auto& [key, text] : texts) allKeys.insert(key);
    std::unique_ptr<Database> file = OpenExclusively(path);
    file->Query(CreateTableSql);
    WriteEntriesTo(*file, allKeys);
}

void MirroredDatabase::WriteEntriesTo(Database& file, const std::set<std::string>& keys) const {
    constexpr const char* ReplaceSql = "REPLACE INTO entries VALUES (?, ?)";
    Database::Transaction transaction(file);
    for (const std::string& key : keys) {
        auto entry = texts.find(key);
        const bool isDeleted = entry == texts.end();
        if (isDeleted) file.Query("DELETE FROM entries WHERE key = ?", {key});
        else file.Query(ReplaceSql, {key, entry->second});
    }
    file.Query(ReplaceSql, {SealKey, ComputeSeal(writeCount, texts)});
    transaction.Commit();
}
