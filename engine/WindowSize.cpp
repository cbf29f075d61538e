#include "engine/WindowSize.h"

#include <SDL2/SDL.h>

#include <sstream>

#include "engine/base/Files.h"

namespace {
constexpr int LeastWidth = 270, LeastHeight = 480;  // smallest readable size in pixels

// The content of the size file: width, height, and the mode "maximised" or "full". A normal window has no mode.
struct Kept {
    int Width = 0, Height = 0;
    std::string How;
};
Kept ReadKept(const std::string& file) {
    Kept kept;
    std::istringstream(ReadFile(file).value_or("")) >> kept.Width >> kept.Height >> kept.How;
    return kept;
}

// Whether the window covers almost the whole screen. SDL's own flag is wrong after a maximised window was minimised and
// restored.
bool IsMaximised(SDL_Window* window) {
    constexpr float most = .9f;
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room) != 0) return false;
    return float(width) > most * float(room.w) && float(height) > most * float(room.h);
}

// Returns the window's mode as it is stored in the size file.
std::string HowLarge(SDL_Window* window) {
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN) return "full";
    return IsMaximised(window) ? "maximised" : "";
}
}  // namespace

namespace WindowSize {
Size Load(const std::string& file) {
    SDL_Rect room{0, 0, LeastWidth, LeastHeight};
    SDL_GetDisplayUsableBounds(0, &room);
    Kept kept = ReadKept(file);
    bool fits = kept.Width >= LeastWidth && kept.Width <= room.w && kept.Height >= LeastHeight && kept.Height <= room.h;
    if (fits) return {kept.Width, kept.Height};
    int height = std::clamp(room.h * 85 / 100, LeastHeight, 1920);
    return {height * 9 / 16, height};
}

void Restore(SDL_Window* window, const std::string& file) {
    SDL_SetWindowMinimumSize(window, LeastWidth, LeastHeight);
    std::string how = ReadKept(file).How;
    if (how == "maximised") SDL_MaximizeWindow(window);
    if (how == "full") SDL_SetWindowFullscreen(window, SDL_WINDOW_FULLSCREEN_DESKTOP);
}

void Save(SDL_Window* window, const std::string& file) {
    if (file.empty()) return;
    Kept kept = ReadKept(file);
    kept.How = HowLarge(window);
    if (kept.How.empty()) SDL_GetWindowSize(window, &kept.Width, &kept.Height);
    WriteFile(file, std::to_string(kept.Width) + " " + std::to_string(kept.Height) + " " + kept.How + "\n");
}

void ToggleFullScreen(SDL_Window* window) {
    static bool wasMaximised = false;
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN) {
        SDL_SetWindowFullscreen(window, 0);
        if (wasMaximised) SDL_MaximizeWindow(window);
    } else {
        wasMaximised = IsMaximised(window);
        SDL_SetWindowFullscreen(window, SDL_WINDOW_FULLSCREEN_DESKTOP);
    }
}
}  // namespace WindowSize
