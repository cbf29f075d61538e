// Keeps two files with the same entries. Each write replaces or updates one file after the other, so at least one of
// them is always complete. MirroredFile.cpp reads the files and detects damage.
#include "engine/device/MirroredDatabase.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/device/MirroredFile.h"

namespace fs = std::filesystem;

namespace {
using MirroredFile::FileContent;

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
    const FileContent firstContent = MirroredFile::LoadWritableFile(first.Path);
    const FileContent twinContent = firstContent.IsValid() ? MirroredFile::LoadFileIfWritable(twin.Path)
                                                           : MirroredFile::LoadWritableFile(twin.Path);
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
    if (isUpToDate) target.File = MirroredFile::OpenExclusively(target.Path);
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
    return MirroredFile::OpenExclusively(path);
}

void MirroredDatabase::WriteNewFile(const std::string& path) const {
    std::set<std::string> allKeys;
    for (auto& [key, text] : callerTexts) allKeys.insert(key);
    std::unique_ptr<Database> file = MirroredFile::OpenExclusively(path);
    file->Query(MirroredFile::CreateTableSql);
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
    file.Query(ReplaceSql,
               {MirroredFile::RevisionAndChecksumKey, MirroredFile::FormatRevisionAndChecksum(revision, callerTexts)});
    transaction.Commit();
}
