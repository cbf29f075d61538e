#include "app/GameFolder.h"

#include <filesystem>

namespace fs = std::filesystem;

namespace {
fs::path callerFolder;  // the working directory at the start; empty if it is the game's folder

bool HasAssets(const fs::path& folder) { return fs::exists(folder / "assets" / "tables"); }
}  // namespace

bool ChangeToGameDirectory() {
    const fs::path currentFolder = fs::current_path();
    const fs::path programFolder = fs::read_symlink("/proc/self/exe").parent_path();
    const fs::path gameFolder = programFolder.parent_path().parent_path();  // the program is in build/game
    const bool canChangeFolder = gameFolder != currentFolder && HasAssets(gameFolder);
    if (!canChangeFolder) return HasAssets(currentFolder);
    callerFolder = currentFolder;
    fs::current_path(gameFolder);
    return true;
}

std::string ResolveCommandLinePath(const std::string& path) {
    return callerFolder.empty() ? path : (callerFolder / path).string();
}
