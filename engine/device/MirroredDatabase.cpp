#include "engine/device/MirroredDatabase.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/Log.h"

namespace fs = std::filesystem;

namespace {
constexpr const char* Table = "CREATE TABLE entries (key TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID";
const std::string SealKey = "Seal";  // key of the row with the write count and the checksum

std::string SealOf(int64_t writes, const MirroredDatabase::Texts& texts) {
    constexpr uint64_t Spread = 1099511628211;  // prime of the FNV-1a hash
    uint64_t sum = uint64_t(writes);
    for (auto& [key, text] : texts)
        for (unsigned char byte : key + text) sum = (sum ^ byte) * Spread;
    return std::to_string(writes) + " " + std::to_string(sum);
}

// Opens a file for exclusive use and without a journal. A journal could be applied by mistake to a backup that the
// player restores.
std::unique_ptr<Database> Connect(const std::string& path) {
    auto file = std::make_unique<Database>(path);
    for (const char* setting :
         {"PRAGMA busy_timeout = 0", "PRAGMA locking_mode = EXCLUSIVE", "PRAGMA journal_mode = OFF"})
        file->Query(setting);
    return file;
}

// The content of one of the two files.
struct Copy {
    static constexpr int64_t Missing = -2, Damaged = -1;  // special values of Writes
    int64_t Writes = Missing;
    MirroredDatabase::Texts Texts;  // if damaged, only the readable entries
    bool operator==(const Copy&) const = default;
};

Copy Read(const std::string& path) {
    Copy copy;
    if (!fs::exists(path)) return copy;
    copy.Writes = Copy::Damaged;
    std::string seal;
    auto take = [&](const Value& row) {
        std::string key = row.Find("key")->ToText();
        (key == SealKey ? seal : copy.Texts[key]) = row.Find("value")->ToText();
    };
    try {
        std::unique_ptr<Database> file = Connect(path);
        Value table = file->QueryFirst("SELECT sql FROM sqlite_schema");
        if (table.IsNull() || table.Find("sql")->ToText() != Table) throw Database::Damaged("it has lost its table");
        try {
            file->ForEachRow("SELECT key, value FROM entries ORDER BY key", take);
        } catch (const Database::Damaged&) {  // read backwards to get the entries behind the damage
            file->ForEachRow("SELECT key, value FROM entries ORDER BY key DESC", take);
        }
        file->CheckIntegrity();
        int64_t writes = std::atoll(seal.c_str());
        if (seal != SealOf(writes, copy.Texts)) throw Database::Damaged("its texts are not those that were written");
        Database::Transaction(*file).Commit();  // throws if the file is not writable
        copy.Writes = writes;
    } catch (const Database::Damaged& fault) {
        LogError("[TwinFiles] " + path + " is damaged: " + fault.what());
    }
    return copy;
}

// Reads the second file. If it cannot be opened, treats it as missing, provided that the first file is valid.
Copy ReadTwin(const std::string& path, const Copy& first) {
    try {
        return Read(path);
    } catch (const std::exception& fault) {
        if (first.Writes < 0) throw;
        LogError("[TwinFiles] " + path + " cannot be opened: " + fault.what());
        return {};
    }
}

// Merges the readable entries of two damaged files.
Copy PieceTogether(Copy first, Copy second) {
    first.Texts.merge(second.Texts);
    first.Texts[MirroredDatabase::DamageKey] = "1";
    return first;
}

// Keeps a damaged file under another name, for a later repair.
void KeepAside(const std::string& damaged) {
    std::error_code isMissing;
    fs::create_hard_link(damaged, damaged + ".damaged", isMissing);
}
}  // namespace

MirroredDatabase::MirroredDatabase(const std::string& path, Texts& texts)
    : texts(texts), first{path}, twin{path + ".twin"} {
    const Copy one = Read(first.Path), other = ReadTwin(twin.Path, one);
    Copy right = other.Writes > one.Writes ? other : one;
    if (right.Writes == Copy::Damaged) {
        right = PieceTogether(one, other);
        KeepAside(first.Path);
        KeepAside(twin.Path);
    }
    right.Writes = std::max<int64_t>(right.Writes, 0);

    texts = right.Texts;
    writes = right.Writes;
    if (one == right) first.File = Connect(first.Path);
    if (other == right) twin.File = Connect(twin.Path);
    if (!first.File) WriteTo(first, twin, {});
    if (!twin.File) WriteTo(twin, first, {});
    ThrowIfFileIsLost();
}

void MirroredDatabase::Write(const std::set<std::string>& keys) {
    writes++;
    // If somebody copies the folder during a write, the copy contains at least one complete file, because the twin is
    // written first and copied last.
    WriteTo(twin, first, keys);
    WriteTo(first, twin, keys);
    ThrowIfFileIsLost();
}

// Updates the target only while the other file is valid, because a crash can interrupt the write. Otherwise replaces
// the target with a new file.
void MirroredDatabase::WriteTo(DatabaseFile& target, const DatabaseFile& other, const std::set<std::string>& keys) {
    bool isThere = target.File && !target.File->HasFileMoved();
    try {
        if (isThere && other.File) ApplyChanges(*target.File, keys);
        else target.File = CreateFile(target.Path);
    } catch (const std::exception& fault) {
        LogError("[TwinFiles] " + target.Path + " is made anew at the next write: " + fault.what());
        target.File = nullptr;
    }
}

void MirroredDatabase::ThrowIfFileIsLost() const {
    if (!first.File && !twin.File) throw std::runtime_error("neither of its two files can be written");
}

// Creates a complete file under a temporary name, then replaces the old file with it.
std::unique_ptr<Database> MirroredDatabase::CreateFile(const std::string& path) const {
    const std::string unfinished = path + ".new";
    std::remove(unfinished.c_str());
    std::set<std::string> all;
    for (auto& [key, text] : texts) all.insert(key);
    {
        auto file = Connect(unfinished);
        file->Query(Table);
        ApplyChanges(*file, all);
    }
    fs::rename(unfinished, path);
    return Connect(path);
}

void MirroredDatabase::ApplyChanges(Database& file, const std::set<std::string>& keys) const {
    Database::Transaction all(file);
    for (const std::string& key : keys) {
        auto entry = texts.find(key);
        if (entry == texts.end()) file.Query("DELETE FROM entries WHERE key = ?", {key});
        else file.Query("REPLACE INTO entries VALUES (?, ?)", {key, entry->second});
    }
    file.Query("REPLACE INTO entries VALUES (?, ?)", {SealKey, SealOf(writes, texts)});
    all.Commit();
}
