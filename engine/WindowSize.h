#pragma once
#include <string>

struct SDL_Window;

// How large the player's window is, and the file that keeps it for the next one.
namespace WindowSize {
struct Size {
    int Width, Height;
};
// As the file says, if that still fits the screen; else upright, and a little lower than the screen.
Size Load(const std::string& file);
// Fills the screen if the last one did, and sees to it that nobody makes it too small to read.
void Restore(SDL_Window* window, const std::string& file);
void Save(SDL_Window* window, const std::string& file);
// Fills the screen with it, or gives it its frame back.
void ToggleFullScreen(SDL_Window* window);
}  // namespace WindowSize
