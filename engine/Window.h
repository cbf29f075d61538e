#pragma once
#include <string>
#include <vector>

// The game's window, with input from mouse, touch screen and keyboard. W, A, S, D or the arrow keys steer, Escape goes
// back, and F11 or Alt+Enter toggles full screen. The window's icon is the picture "Icon" in assets/icon.
namespace Window {
// Opens the window with the size stored in `windowSettingsPath`, or with a size that fits the screen. Returns false if
// there is no display.
bool Open(const char* title, const std::string& windowSettingsPath = "");
bool IsOpen();
// Saves the window's size for the next start.
void Close();
// Waits until the next step is due, then processes the player's input since the last step. In this order, the step
// knows the latest input.
void WaitForNextStepAndProcessInput();
// Whether the player has a physical keyboard. False on phones and without a window.
bool HasPhysicalKeyboard();
// Whether to draw a frame after this step. Returns false if there is no time and the last frame is recent.
bool ShouldDrawFrame();

// Opens a web page or a local file in the player's browser. Without a window, only logs the address.
void OpenWebPage(const std::string& url);
void CopyToClipboard(const std::string& text);
// Returns the language codes from the system settings, preferred ones first, such as "vi", "en".
std::vector<std::string> GetPreferredLanguages();
}  // namespace Window
