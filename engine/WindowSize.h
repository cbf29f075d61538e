#pragma once
#include <string>

struct SDL_Window;

// Saves and restores the size of the game's window.
namespace WindowSize {
struct Size {
    int Width, Height;
};
// Returns the stored size if it fits on the screen. Otherwise returns a portrait size that leaves a margin above and
// below the window.
Size LoadInitialSize(const std::string& windowSettingsPath);
// Sets the window's minimum size. Also maximises the window, or switches it to full screen, if it had this mode when
// its size was saved.
void RestoreWindowMode(SDL_Window* window, const std::string& windowSettingsPath);
void SaveWindowSize(SDL_Window* window, const std::string& windowSettingsPath);
// Switches between full screen and a normal window.
void ToggleFullScreen(SDL_Window* window);
}  // namespace WindowSize
