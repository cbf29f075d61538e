#include "app/GameFolder.h"

#include <filesystem>

namespace fs = std::filesystem;

namespace {
fs::path caller;  // the working directory at the start; empty if it is the game's folder

bool HasAssets(const fs::path& folder) { return fs::exists(folder / "assets" / "tables"); }
}  // namespace

bool EnterGameFolder() {
    fs::path program = fs::read_symlink("/proc/self/exe"), here = fs::current_path();
    fs::path checkout = program.parent_path().parent_path().parent_path();  // the program is in build/game
    if (checkout == here || !HasAssets(checkout)) return HasAssets(here);
    caller = here;
    fs::current_path(checkout);
    return true;
}

std::string ResolveCallerPath(const std::string& path) { return caller.empty() ? path : (caller / path).string(); }
