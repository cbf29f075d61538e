#include "engine/device/TwinFiles.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/Log.h"

namespace fs = std::filesystem;

namespace {
constexpr const char* Table = "CREATE TABLE entries (key TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID";
const std::string SealKey = "Seal";  // of the row beside the texts
const std::string Twin = ".twin";    // what its name ends with

std::string SealOf(int64_t writes, const TwinFiles::Texts& texts) {
    constexpr uint64_t Spread = 1099511628211;  // FNV-1a: any changed byte changes the sum
    uint64_t sum = uint64_t(writes);
    for (auto& [key, text] : texts)
        for (unsigned char byte : key + text) sum = (sum ^ byte) * Spread;
    return std::to_string(writes) + " " + std::to_string(sum);
}

std::unique_ptr<Database> Connect(const std::string& path) {
    auto file = std::make_unique<Database>(path);
    for (const char* setting :
         {"PRAGMA busy_timeout = 0", "PRAGMA locking_mode = EXCLUSIVE", "PRAGMA journal_mode = WAL"})
        file->Run(setting);
    // The twin need not wait for the disk: what a power cut takes from it is in the first file.
    file->Run(path.ends_with(Twin) ? "PRAGMA synchronous = NORMAL" : "PRAGMA synchronous = FULL");
    return file;
}

// What one of the files holds.
struct Copy {
    static constexpr int64_t Missing = -2, Damaged = -1;  // in place of the number of its writes
    int64_t Writes = Missing;
    TwinFiles::Texts Texts;  // of a damaged one, as much as can be read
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
        Value table = file->First("SELECT sql FROM sqlite_schema");
        if (table.IsNull() || table.Find("sql")->ToText() != Table) throw Database::Damaged("it has lost its table");
        try {
            file->ForEach("SELECT key, value FROM entries ORDER BY key", take);
        } catch (const Database::Damaged&) {  // the rest lies behind the damage
            file->ForEach("SELECT key, value FROM entries ORDER BY key DESC", take);
        }
        file->Check();
        int64_t writes = std::atoll(seal.c_str());
        bool isFromBeforeThereWereTwo = seal.empty();
        if (!isFromBeforeThereWereTwo && seal != SealOf(writes, copy.Texts))
            throw Database::Damaged("its texts are not those that were written");
        Database::Transaction(*file).Commit();  // it can be written to
        copy.Writes = writes;
    } catch (const Database::Damaged& fault) {
        LogError("[TwinFiles] " + path + " is damaged: " + fault.what());
    }
    return copy;
}

// One that cannot be opened is as good as none, as long as the first file is sound.
Copy ReadTwin(const std::string& path, const Copy& first) {
    try {
        return Read(path);
    } catch (const std::exception& fault) {
        if (first.Writes < 0) throw;
        LogError("[TwinFiles] " + path + " cannot be opened: " + fault.what());
        return {};
    }
}

// Of two damaged ones each fills what the other lacks.
Copy PieceTogether(Copy first, Copy second) {
    first.Texts.merge(second.Texts);
    first.Texts[TwinFiles::DamageKey] = "1";
    return first;
}

// For who can read more of it.
void KeepAside(const std::string& damaged) {
    std::error_code isMissing;
    fs::create_hard_link(damaged, damaged + ".damaged", isMissing);
}
}  // namespace

TwinFiles::TwinFiles(std::string at, Texts& texts) : path(std::move(at)), twinPath(path + Twin), texts(texts) {
    const Copy first = Read(path), second = ReadTwin(twinPath, first);
    Copy right = second.Writes > first.Writes ? second : first;
    if (right.Writes == Copy::Damaged) {
        right = PieceTogether(first, second);
        KeepAside(path);
        KeepAside(twinPath);
    }
    right.Writes = std::max<int64_t>(right.Writes, 0);

    texts = right.Texts;
    writes = right.Writes;
    file = first == right ? Connect(path) : MakeAnew(path);
    if (second == right) twin = Connect(twinPath);
    else WriteTwin({});
}

// The new file takes the place of the old one when it is whole.
std::unique_ptr<Database> TwinFiles::MakeAnew(const std::string& at) const {
    std::string unfinished = at + ".new";
    std::remove(unfinished.c_str());
    {
        Database fresh(unfinished);
        fresh.Run("PRAGMA journal_mode = OFF");
        fresh.Run(Table);
        std::set<std::string> all;
        for (auto& [key, text] : texts) all.insert(key);
        WriteInto(fresh, all);
        fresh.Run("PRAGMA journal_mode = WAL");
    }
    std::remove((at + "-wal").c_str());  // the old one's last writes, which would go into the new one
    fs::rename(unfinished, at);
    return Connect(at);
}

void TwinFiles::WriteInto(Database& one, const std::set<std::string>& keys) const {
    Database::Transaction all(one);
    for (const std::string& key : keys) {
        auto entry = texts.find(key);
        if (entry == texts.end()) one.Run("DELETE FROM entries WHERE key = ?", {key});
        else one.Run("REPLACE INTO entries VALUES (?, ?)", {key, entry->second});
    }
    one.Run("REPLACE INTO entries VALUES (?, ?)", {SealKey, SealOf(writes, texts)});
    all.Commit();
}

void TwinFiles::Write(const std::set<std::string>& keys) {
    writes++;
    WriteInto(*file, keys);
    WriteTwin(keys);
}

void TwinFiles::WriteTwin(const std::set<std::string>& keys) {
    try {
        if (!twin || twin->HasMoved()) twin = MakeAnew(twinPath);
        else WriteInto(*twin, keys);
    } catch (const std::exception& e) {
        LogError("[TwinFiles] The twin is made anew at the next write: " + std::string(e.what()));
        twin = nullptr;
    }
}
