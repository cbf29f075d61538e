// Keeps two files with the same entries. Each write replaces or updates one file after the other, so at least one of
// them is always complete. MirroredFile.cpp reads the files and detects damage.
#include "engine/device/MirroredDatabase.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/device/MirroredFile.h"

namespace fs = std::filesystem;

namespace {
using MirroredFile::FileContent;

// Returns the content of the valid file that was written more often. If neither file is valid, returns all entries that
// are still readable.
FileContent ChooseContent(const FileContent& first, const FileContent& twin) {
    if (first.IsValid() && twin.IsValid()) return *twin.Revision > *first.Revision ? twin : first;
    if (first.IsValid()) return first;
    if (twin.IsValid()) return twin;
    FileContent recovered{.Revision = 0, .Texts = first.Texts};
    recovered.Texts.insert(twin.Texts.begin(), twin.Texts.end());  // keeps the first file's text of a common key
    if (first.IsDamaged || twin.IsDamaged) recovered.Texts[MirroredDatabase::DamageKey] = "1";
    return recovered;
}

// Keeps a damaged file under another name, for a later repair. Does nothing if the file does not exist.
void BackUpDamagedFile(const std::string& path) {
    std::error_code ignoredError;
    fs::create_hard_link(path, path + ".damaged", ignoredError);
}
}  // namespace

MirroredDatabase::MirroredDatabase(const std::string& path, Texts& loadedTexts)
    : callerTexts(loadedTexts), first{path}, twin{path + ".twin"} {
    const FileContent firstContent = MirroredFile::Load(first.Path);
    // If the first file is valid, the game can start without the twin. So errors while opening the twin are ignored.
    const FileContent twinContent =
        firstContent.IsValid() ? MirroredFile::TryToLoad(twin.Path) : MirroredFile::Load(twin.Path);
    const bool isAnyFileValid = firstContent.IsValid() || twinContent.IsValid();
    if (!isAnyFileValid) {
        BackUpDamagedFile(first.Path);
        BackUpDamagedFile(twin.Path);
    }

    const FileContent latest = ChooseContent(firstContent, twinContent);
    revision = latest.Revision.value();
    loadedTexts = latest.Texts;  // before the next lines, which write `callerTexts` to the outdated files
    OpenOrRebuildFile(first, firstContent == latest);
    OpenOrRebuildFile(twin, twinContent == latest);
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
