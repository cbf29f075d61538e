// Saves the size of the window when the player closes the game, and restores it at the next start. Also switches to the
// full screen and back.
#include "engine/WindowSize.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <sstream>

#include "engine/base/Files.h"

namespace {
constexpr int MinWidth = 270, MinHeight = 480;  // smallest readable size in pixels

// The modes of a window, as the file with the window's size contains them.
constexpr const char *NormalMode = "", *MaximisedMode = "maximised", *FullScreenMode = "full";

// The content of this file.
struct StoredSize {
    int Width = 0, Height = 0;
    std::string Mode = NormalMode;
};
StoredSize LoadStoredSize(const std::string& file) {
    StoredSize stored;
    std::istringstream(ReadFile(file).value_or("")) >> stored.Width >> stored.Height >> stored.Mode;
    return stored;
}

// Whether the window covers almost the whole screen. SDL's own flag is wrong after a maximised window was minimised and
// restored.
bool IsMaximised(SDL_Window* window) {
    constexpr float threshold = .9f;
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    SDL_Rect usableArea;
    if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &usableArea) != 0) return false;
    return float(width) > threshold * float(usableArea.w) && float(height) > threshold * float(usableArea.h);
}

std::string GetMode(SDL_Window* window) {
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN) return FullScreenMode;
    return IsMaximised(window) ? MaximisedMode : NormalMode;
}

// Returns a window size with the proportions 9:16 whose height is 85 % of the screen's height.
WindowSize::Size GetDefaultSize(int screenHeight) {
    constexpr int heightPercentage = 85, maxHeight = 1920;
    const int height = std::clamp(screenHeight * heightPercentage / 100, MinHeight, maxHeight);
    return {.Width = height * 9 / 16, .Height = height};
}
}  // namespace

namespace WindowSize {
Size LoadInitialSize(const std::string& windowSettingsPath) {
    SDL_Rect usableArea{0, 0, MinWidth, MinHeight};
    SDL_GetDisplayUsableBounds(0, &usableArea);
    const StoredSize stored = LoadStoredSize(windowSettingsPath);
    const bool isWidthValid = stored.Width >= MinWidth && stored.Width <= usableArea.w;
    const bool isHeightValid = stored.Height >= MinHeight && stored.Height <= usableArea.h;
    if (isWidthValid && isHeightValid) return {stored.Width, stored.Height};
    return GetDefaultSize(usableArea.h);
}

void RestoreWindowMode(SDL_Window* window, const std::string& windowSettingsPath) {
    SDL_SetWindowMinimumSize(window, MinWidth, MinHeight);
    const std::string mode = LoadStoredSize(windowSettingsPath).Mode;
    if (mode == MaximisedMode) SDL_MaximizeWindow(window);
    if (mode == FullScreenMode) SDL_SetWindowFullscreen(window, SDL_WINDOW_FULLSCREEN_DESKTOP);
}

void SaveWindowSize(SDL_Window* window, const std::string& windowSettingsPath) {
    if (windowSettingsPath.empty()) return;
    StoredSize stored = LoadStoredSize(windowSettingsPath);
    stored.Mode = GetMode(window);
    if (stored.Mode == NormalMode) SDL_GetWindowSize(window, &stored.Width, &stored.Height);
    WriteFile(windowSettingsPath,
              std::to_string(stored.Width) + " " + std::to_string(stored.Height) + " " + stored.Mode + "\n");
}

void ToggleFullScreen(SDL_Window* window) {
    constexpr Uint32 normalWindow = 0;
    static bool wasMaximised = false;  // before the full screen; a game that starts in full screen has a normal window
    const bool isFullScreen = SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN;
    if (isFullScreen) {
        SDL_SetWindowFullscreen(window, normalWindow);
        if (wasMaximised) SDL_MaximizeWindow(window);
    } else {
        wasMaximised = IsMaximised(window);
        SDL_SetWindowFullscreen(window, SDL_WINDOW_FULLSCREEN_DESKTOP);
    }
}
}  // namespace WindowSize
