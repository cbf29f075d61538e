#include "engine/device/DataFolder.h"

#include <SDL2/SDL_filesystem.h>

#include <cstdlib>

std::string DataFolder(const std::string& app) {
    const char* chosen = std::getenv("XDG_DATA_HOME");
    if (chosen && *chosen != '/') unsetenv("XDG_DATA_HOME");  // by its rules, one that hangs on the folder counts not
    char* path = SDL_GetPrefPath("", app.c_str());
    std::string folder = path ? path : "";
    SDL_free(path);
    return folder;
}
