#pragma once
#include <string>

// The window in which somebody plays with mouse, fingers or keys: W, A, S and D or the arrows steer, Escape goes back.
// Its icon is the picture "Icon" of the folder assets/icon.
namespace Window {
// False: there is no display to open it on.
bool Open(const char* title);
bool IsOpen();
// Hands on what the player did since the last step, and waits until the next one is due.
void Step();
// Whether there is time to draw before the next step is due.
bool HasTime();

// Shows a page of the web, or a file, in the player's browser. Without a window it is only noted in the log.
void OpenPage(const std::string& address);
// Lets the player paste it elsewhere.
void Copy(const std::string& text);
}  // namespace Window
