#include "app/GameFolder.h"

#include <filesystem>

namespace fs = std::filesystem;

namespace {
fs::path callerFolder;  // the working folder at the start; empty if it is the game's folder

bool HasAssets(const fs::path& folder) { return fs::exists(folder / "assets" / "tables"); }

// Returns the folder that contains `build`. The running program is in build/game.
fs::path GetFolderAboveBuild() {
    const fs::path programFolder = fs::read_symlink("/proc/self/exe").parent_path();
    const fs::path buildFolder = programFolder.parent_path();
    return buildFolder.parent_path();
}
}  // namespace

bool ChangeToGameFolder() {
    const fs::path startFolder = fs::current_path();
    const fs::path gameFolder = GetFolderAboveBuild();
    const bool isInGameFolder = startFolder == gameFolder;
    if (isInGameFolder || !HasAssets(gameFolder)) return HasAssets(startFolder);
    callerFolder = startFolder;
    fs::current_path(gameFolder);
    return true;
}

std::string ResolveCommandLinePath(const std::string& path) {
    return callerFolder.empty() ? path : (callerFolder / path).string();
}
