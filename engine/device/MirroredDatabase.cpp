// Keeps two files with the same entries. Each write changes one file after the other, so at least one of them is always
// complete. StoredContent.cpp detects damaged files.
#include "engine/device/MirroredDatabase.h"

#include <filesystem>

namespace {
// Returns the content of the valid file that was written more often. If neither file is valid, returns all entries that
// are still readable.
StoredContent ChooseContent(const StoredContent& first, const StoredContent& twin) {
    if (first.IsValid() && twin.IsValid()) return *twin.Revision > *first.Revision ? twin : first;
    if (first.IsValid()) return first;
    if (twin.IsValid()) return twin;
    StoredContent recovered{.Revision = 0, .Texts = first.Texts};
    recovered.Texts.insert(twin.Texts.begin(), twin.Texts.end());  // keeps the first file's text of a common key
    if (first.IsDamaged || twin.IsDamaged) recovered.Texts[MirroredDatabase::DamageKey] = "1";
    return recovered;
}

// Keeps a damaged file under another name, for a later repair. Does nothing if the file does not exist.
void BackUpDamagedFile(const std::string& path) {
    std::error_code ignoredError;
    std::filesystem::create_hard_link(path, path + ".damaged", ignoredError);
}
}  // namespace

MirroredDatabase::MirroredDatabase(const std::string& path, TextsByKey& loadedTexts)
    : first(path), twin(path + ".twin") {
    const StoredContent firstContent = StoredContent::Load(first.GetPath());
    // If the first file is valid, the game can start without the twin. So errors while opening the twin are ignored.
    const StoredContent twinContent =
        firstContent.IsValid() ? StoredContent::LoadOrIgnore(twin.GetPath()) : StoredContent::Load(twin.GetPath());
    const bool isAnyFileValid = firstContent.IsValid() || twinContent.IsValid();
    if (!isAnyFileValid) {
        BackUpDamagedFile(first.GetPath());
        BackUpDamagedFile(twin.GetPath());
    }

    const StoredContent latestContent = ChooseContent(firstContent, twinContent);
    revision = latestContent.Revision.value();
    OpenOrRebuild(first, firstContent, latestContent);
    OpenOrRebuild(twin, twinContent, latestContent);
    ThrowIfBothFilesFailed();
    loadedTexts = latestContent.Texts;
}

void MirroredDatabase::OpenOrRebuild(MirroredFile& file, const StoredContent& content,
                                     const StoredContent& latestContent) {
    if (content == latestContent) file.Open();
    else file.Rebuild(revision, latestContent.Texts);
}

void MirroredDatabase::WriteEntries(const TextsByKey& texts, const std::set<std::string>& changedKeys) {
    revision++;
    // Write PATH.twin before PATH. Backup programs usually copy files in alphabetical order, so they copy PATH.twin
    // last. If a program copies PATH while it is being written, PATH.twin is already complete.
    UpdateOrRebuild(twin, first, texts, changedKeys);
    UpdateOrRebuild(first, twin, texts, changedKeys);
    ThrowIfBothFilesFailed();
}

// Updates the file in place only if the other file is complete, because a crash during the update could damage the
// file.
void MirroredDatabase::UpdateOrRebuild(MirroredFile& file, const MirroredFile& backup, const TextsByKey& texts,
                                       const std::set<std::string>& changedKeys) {
    const bool canUpdateSafely = file.IsOpen() && !file.HasMoved() && backup.IsOpen();
    if (canUpdateSafely) file.Update(revision, texts, changedKeys);
    else file.Rebuild(revision, texts);
}

void MirroredDatabase::ThrowIfBothFilesFailed() const {
    if (!first.IsOpen() && !twin.IsOpen()) throw std::runtime_error("neither of the two files can be written");
}
