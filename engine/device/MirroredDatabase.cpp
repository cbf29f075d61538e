#include "engine/device/MirroredDatabase.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/Log.h"

namespace fs = std::filesystem;

namespace {
constexpr const char* CreateTableSql = "CREATE TABLE entries (key TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID";
const std::string RevisionAndChecksumKey = "Seal";

// Returns a string such as "12 8034…". The first number is the file's revision. The second number is a checksum of the
// revision and all entries.
std::string FormatRevisionAndChecksum(int64_t revision, const MirroredDatabase::Texts& texts) {
    constexpr uint64_t Prime = 1099511628211;  // prime of the FNV-1a hash
    uint64_t hash = uint64_t(revision);
    for (auto& [key, text] : texts)
        for (unsigned char byte : key + text) hash = (hash ^ byte) * Prime;
    return std::to_string(revision) + " " + std::to_string(hash);
}

int64_t ParseRevision(const std::string& revisionAndChecksum) { return std::atoll(revisionAndChecksum.c_str()); }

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
    std::optional<int64_t> Revision;  // how often the file was written; nullopt if the file is missing or damaged
    bool IsDamaged = false;
    MirroredDatabase::Texts Texts;  // if damaged, only the readable entries

    bool IsValid() const { return Revision.has_value(); }
    bool operator==(const FileContent&) const = default;
};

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

// Throws if the file exists but cannot be opened or written.
FileContent LoadWritableFile(const std::string& path) {
    const FileContent missingFile;
    if (!fs::exists(path)) return missingFile;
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

// Like LoadWritableFile(), but treats a file that cannot be opened or written as missing.
FileContent LoadFileIfWritable(const std::string& path) {
    try {
        return LoadWritableFile(path);
    } catch (const std::exception& error) {
        LogError("[MirroredDatabase] " + path + " cannot be opened: " + error.what());
        const FileContent missingFile;
        return missingFile;
    }
}

// Returns the valid content with the higher revision. At least one of the files must be valid.
FileContent GetLatestContent(const FileContent& first, const FileContent& twin) {
    if (!twin.IsValid()) return first;
    if (!first.IsValid()) return twin;
    return *twin.Revision > *first.Revision ? twin : first;
}

// Merges the readable entries of two damaged files.
MirroredDatabase::Texts MergeDamagedTexts(MirroredDatabase::Texts first, MirroredDatabase::Texts twin) {
    first.merge(twin);
    first[MirroredDatabase::DamageKey] = "1";
    return first;
}

// Keeps a damaged file under another name, for a later repair. Does nothing if the file does not exist.
void BackUpDamagedFile(const std::string& path) {
    std::error_code ignoredError;
    fs::create_hard_link(path, path + ".damaged", ignoredError);
}

// Returns the readable entries of two files that are both damaged or missing.
FileContent RecoverContent(const FileContent& first, const FileContent& twin) {
    FileContent recovered{.Revision = 0};
    const bool isAnyDamaged = first.IsDamaged || twin.IsDamaged;
    if (isAnyDamaged) recovered.Texts = MergeDamagedTexts(first.Texts, twin.Texts);
    return recovered;
}
}  // namespace

MirroredDatabase::MirroredDatabase(const std::string& path, Texts& loadedTexts)
    : callerTexts(loadedTexts), first{path}, twin{path + ".twin"} {
    const FileContent firstContent = LoadWritableFile(first.Path);
    const FileContent twinContent =
        firstContent.IsValid() ? LoadFileIfWritable(twin.Path) : LoadWritableFile(twin.Path);
    const bool isAnyFileValid = firstContent.IsValid() || twinContent.IsValid();
    if (!isAnyFileValid) {
        BackUpDamagedFile(first.Path);
        BackUpDamagedFile(twin.Path);
    }
    const FileContent latest =
        isAnyFileValid ? GetLatestContent(firstContent, twinContent) : RecoverContent(firstContent, twinContent);
    loadedTexts = latest.Texts;
    revision = latest.Revision.value();

    const bool isFirstUpToDate = firstContent == latest;
    const bool isTwinUpToDate = twinContent == latest;
    OpenOrRebuildFile(first, isFirstUpToDate);
    OpenOrRebuildFile(twin, isTwinUpToDate);
    ThrowIfBothFilesFailed();
}

void MirroredDatabase::OpenOrRebuildFile(DatabaseFile& target, bool isUpToDate) {
    if (isUpToDate) target.File = OpenExclusively(target.Path);
    else RebuildFile(target);
}

void MirroredDatabase::WriteEntries(const std::set<std::string>& changedKeys) {
    revision++;
    // Write PATH.twin before PATH. Backup programs usually copy files in alphabetical order, so they copy PATH.twin
    // last. If a program copies PATH while it is being written, PATH.twin is already complete.
    UpdateOrRebuildFile(twin, first, changedKeys);
    UpdateOrRebuildFile(first, twin, changedKeys);
    ThrowIfBothFilesFailed();
}

// Updates the target in place only if the other file is valid, because a crash during the update could damage the
// target. Otherwise, replaces the target with a new file.
void MirroredDatabase::UpdateOrRebuildFile(DatabaseFile& target, const DatabaseFile& backup,
                                           const std::set<std::string>& changedKeys) {
    const bool isTargetUsable = target.File && !target.File->HasFileMoved();
    const bool hasBackup = backup.File != nullptr;
    const bool canUpdateSafely = isTargetUsable && hasBackup;
    if (canUpdateSafely) UpdateFile(target, changedKeys);
    else RebuildFile(target);
}

void MirroredDatabase::UpdateFile(DatabaseFile& target, const std::set<std::string>& changedKeys) {
    try {
        WriteEntriesTo(*target.File, changedKeys);
    } catch (const std::exception& error) {
        HandleWriteError(target, error);
    }
}

void MirroredDatabase::RebuildFile(DatabaseFile& target) {
    try {
        target.File = CreateDatabase(target.Path);
    } catch (const std::exception& error) {
        HandleWriteError(target, error);
    }
}

void MirroredDatabase::HandleWriteError(DatabaseFile& failedFile, const std::exception& error) {
    LogError("[MirroredDatabase] " + failedFile.Path + " will be rebuilt at the next write: " + error.what());
    failedFile.File = nullptr;
}

void MirroredDatabase::ThrowIfBothFilesFailed() const {
    if (!first.File && !twin.File) throw std::runtime_error("neither of the two files can be written");
}

// Creates a complete file under a temporary name, then replaces the old file with it.
std::unique_ptr<Database> MirroredDatabase::CreateDatabase(const std::string& path) const {
    const std::string temporaryPath = path + ".new";
    std::remove(temporaryPath.c_str());
    WriteNewFile(temporaryPath);
    fs::rename(temporaryPath, path);
    return OpenExclusively(path);
}

void MirroredDatabase::WriteNewFile(const std::string& path) const {
    std::set<std::string> allKeys;
    for (auto& [key, text] : callerTexts) allKeys.insert(key);
    std::unique_ptr<Database> file = OpenExclusively(path);
    file->Query(CreateTableSql);
    WriteEntriesTo(*file, allKeys);
}

void MirroredDatabase::WriteEntriesTo(Database& file, const std::set<std::string>& keys) const {
    constexpr const char* ReplaceSql = "REPLACE INTO entries VALUES (?, ?)";
    Database::Transaction transaction(file);
    for (const std::string& key : keys) {
        auto entry = callerTexts.find(key);
        const bool isDeleted = entry == callerTexts.end();
        if (isDeleted) file.Query("DELETE FROM entries WHERE key = ?", {key});
        else file.Query(ReplaceSql, {key, entry->second});
    }
    file.Query(ReplaceSql, {RevisionAndChecksumKey, FormatRevisionAndChecksum(revision, callerTexts)});
    transaction.Commit();
}
