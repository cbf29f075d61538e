#include "engine/device/DataFolder.h"

#include <SDL2/SDL_filesystem.h>

std::string DataFolder(const std::string& app) {
    char* path = SDL_GetPrefPath("", app.c_str());
    std::string folder = path ? path : "";
    SDL_free(path);
    return folder;
}
