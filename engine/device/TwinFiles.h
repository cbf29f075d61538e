#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>

#include "engine/device/Database.h"

// Texts by key, in two SQLite files that hold the same: PATH and PATH.twin. Each write goes into the first and then
// into its twin, with its number and a sum of all texts. At the start the sound one that has had more writes is right,
// and the other is made anew from it. So neither a crash nor a damaged file costs anything.
class TwinFiles {
public:
    using Texts = std::map<std::string, std::string>;
    // Is one of the texts once both files were damaged, and some may be missing.
    static constexpr const char* DamageKey = "WasDamaged";

    // Fills `texts`, which is read again at each write. Throws if the files can be neither read nor begun nor mended.
    TwinFiles(std::string path, Texts& texts);

    // Writes what has changed, all or nothing. Throws if the first file cannot take it; its twin may miss it until the
    // next write.
    void Write(const std::set<std::string>& keys);
    // Whether somebody has deleted or renamed the first file: nothing that is written now would be found again.
    bool HaveMoved() const { return file->HasMoved(); }
    // Begins it again, with all texts.
    void BeginAgain() { file = MakeAnew(path); }

private:
    std::unique_ptr<Database> MakeAnew(const std::string& at) const;
    void WriteInto(Database& one, const std::set<std::string>& keys) const;
    void WriteTwin(const std::set<std::string>& keys);

    const std::string path, twinPath;
    const Texts& texts;
    int64_t writes = 0;
    std::unique_ptr<Database> file, twin;  // no twin while it cannot be written to
};
