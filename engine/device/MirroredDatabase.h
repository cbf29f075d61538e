#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>

#include "engine/device/Database.h"

// Texts by key, in two SQLite files that hold the same: PATH and PATH.twin. Each write goes into one and then into the
// other, with its number and a sum of all texts, so one of them is whole at any moment. At the start the sound one that
// has had more writes is right, and the other is made anew from it. So neither a crash nor a damaged file costs
// anything, and an old copy of both is just that copy.
class MirroredDatabase {
public:
    using Texts = std::map<std::string, std::string>;
    // Is one of the texts once both files were damaged, and some may be missing.
    static constexpr const char* DamageKey = "WasDamaged";

    // Fills `texts`, which is read again at each write. Throws if the files can be neither read nor begun nor mended.
    MirroredDatabase(const std::string& path, Texts& texts);

    // Writes what has changed, all or nothing. Throws if neither file can take it; one that cannot may miss it until
    // the next write.
    void Write(const std::set<std::string>& keys);
    // Whether somebody has deleted or renamed the first file: nothing that is written now would be found again.
    bool HasFileMoved() const { return first.File && first.File->HasFileMoved(); }
    // Begins it again, with all texts.
    void RecreateFile() { WriteTo(first, twin, {}); }

private:
    struct DatabaseFile {
        std::string Path;
        std::unique_ptr<Database> File;  // none: it misses something, and has to be made anew
    };
    void WriteTo(DatabaseFile& target, const DatabaseFile& other, const std::set<std::string>& keys);
    void ThrowIfFileIsLost() const;
    std::unique_ptr<Database> CreateFile(const std::string& path) const;
    void ApplyChanges(Database& file, const std::set<std::string>& keys) const;

    const Texts& texts;
    int64_t writes = 0;
    DatabaseFile first, twin;
};
