#include "engine/device/DataFolder.h"

#include <SDL2/SDL_filesystem.h>

#include <cstdlib>
#include <filesystem>

std::string GetDataFolder(const std::string& appName) {
    const char* configured = std::getenv("XDG_DATA_HOME");
    // The XDG rules require programs to ignore relative paths.
    if (configured && *configured != '/') unsetenv("XDG_DATA_HOME");
    char* path = SDL_GetPrefPath("", appName.c_str());
    std::string folder = path ? path : "";
    SDL_free(path);
    return folder;
}

void CreatePrivateFolder(const std::string& path, std::error_code& error) {
    namespace fs = std::filesystem;
    fs::create_directories(path, error);
    std::error_code ignoredError;  // ignored, because only the folder's owner can change its permissions
    bool isShared = (fs::status(path, ignoredError).permissions() & fs::perms::others_write) != fs::perms::none;
    if (!error && !isShared) fs::permissions(path, fs::perms::owner_all, ignoredError);
}
