#include "engine/device/DataFolder.h"

#include <SDL2/SDL_filesystem.h>

#include <cstdlib>
#include <filesystem>

std::string GetDataFolder(const std::string& appName) {
    const char* chosen = std::getenv("XDG_DATA_HOME");
    if (chosen && *chosen != '/')
        unsetenv("XDG_DATA_HOME");  // the XDG rules require programs to ignore relative paths
    char* path = SDL_GetPrefPath("", appName.c_str());
    std::string folder = path ? path : "";
    SDL_free(path);
    return folder;
}

void CreatePrivateFolder(const std::string& path, std::error_code& error) {
    namespace fs = std::filesystem;
    fs::create_directories(path, error);
    std::error_code notOurs;  // ignored: only its owner can change a folder's permissions
    bool isForAll = (fs::status(path, notOurs).permissions() & fs::perms::others_write) != fs::perms::none;
    if (!error && !isForAll) fs::permissions(path, fs::perms::owner_all, notOurs);
}
