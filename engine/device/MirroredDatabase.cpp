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

// Keeps a damaged file under another name, for a later repair. A second link to the file is enough, because
// MirroredFile::Rebuild() creates a new file instead of overwriting this one. Does nothing if the file does not exist.
void BackUpDamagedFile(const std::string& path) {
    std::error_code ignoredError;
    std::filesystem::create_hard_link(path, path + ".damaged", ignoredError);
}

struct LoadedFiles {
    StoredContent First, Twin;
    StoredContent Latest;  // the content with which the game continues
};

LoadedFiles LoadFiles(const std::string& firstPath, const std::string& twinPath) {
    const StoredContent first = StoredContent::Load(firstPath);
    // If the first file is valid, the game can start without the twin. So errors while opening the twin are ignored.
    const StoredContent twin = first.IsValid() ? StoredContent::LoadOrIgnore(twinPath) : StoredContent::Load(twinPath);
    const bool isAnyFileValid = first.IsValid() || twin.IsValid();
    if (!isAnyFileValid) {
        BackUpDamagedFile(firstPath);
        BackUpDamagedFile(twinPath);
    }
    return {.First = first, .Twin = twin, .Latest = ChooseContent(first, twin)};
}
}  // namespace

MirroredDatabase::MirroredDatabase(const std::string& path, TextsByKey& loadedTexts)
    : first(path), twin(path + ".twin") {
    const LoadedFiles loaded = LoadFiles(first.GetPath(), twin.GetPath());
    revision = loaded.Latest.Revision.value();
    OpenOrRebuild(first, loaded.First, loaded.Latest);
    OpenOrRebuild(twin, loaded.Twin, loaded.Latest);
    ThrowIfBothFilesFailed();
    loadedTexts = loaded.Latest.Texts;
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
