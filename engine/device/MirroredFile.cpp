/*
 * Brings a database file up to date, either by changing entries in place or by building a complete
 * new file beside it and renaming that over the old one. Both ways share one transaction. An
 * exception in either closes the database, and the null pointer makes MirroredDatabase choose
 * Rebuild() at the next write.
 */
#include "engine/device/MirroredFile.h"

#include <filesystem>

#include "engine/base/Log.h"

namespace {
// Writes the texts with these keys, and deletes the entries of keys without a text.
void WriteTexts(Database& database, int64_t revision, const TextsByKey& texts, const std::set<std::string>& keys) {
    constexpr const char* replaceSql = "REPLACE INTO entries VALUES (?, ?)";
    Database::Transaction transaction(database);
    for (const std::string& key : keys) {
        const auto entry = texts.find(key);
        if (entry == texts.end()) database.Query("DELETE FROM entries WHERE key = ?", {key});
        else database.Query(replaceSql, {key, entry->second});
    }
    // The seal is made from the revision and all texts, even if few keys changed, so it must
    // commit together with the entries.
    database.Query(replaceSql, {StoredContent::SealKey, StoredContent::GetSeal(revision, texts)});
    transaction.Commit();
}

void CreateFile(const std::string& path, int64_t revision, const TextsByKey& texts) {
    std::set<std::string> allKeys;
    for (auto& [key, text] : texts) allKeys.insert(key);
    const std::unique_ptr<Database> database = StoredContent::OpenExclusively(path);
    database->Query(StoredContent::CreateTableSql);
    WriteTexts(*database, revision, texts, allKeys);
}
}  // namespace

void MirroredFile::Update(int64_t revision, const TextsByKey& texts, const std::set<std::string>& changedKeys) {
    try {
        WriteTexts(*database, revision, texts, changedKeys);
    } catch (const std::exception& error) {
        HandleWriteError(error);
    }
}

void MirroredFile::Rebuild(int64_t revision, const TextsByKey& texts) {
    const std::string temporaryPath = path + ".new";
    try {
        // A rebuild that was cut short may have left this file, and the new one must start empty.
        std::remove(temporaryPath.c_str());
        CreateFile(temporaryPath, revision, texts);
        // CreateFile() has closed its database by now. The old file keeps its name until this
        // step.
        std::filesystem::rename(temporaryPath, path);
        Open();
    } catch (const std::exception& error) {
        HandleWriteError(error);
    }
}

void MirroredFile::HandleWriteError(const std::exception& error) {
    LogError("[MirroredDatabase] " + path + " will be rebuilt at the next write: " + error.what());
    database = nullptr;
}
