#pragma once
#include <string>
#include <vector>

// The window in which somebody plays with mouse, fingers or keys: W, A, S and D or the arrows steer, Escape goes back,
// F11 or Alt+Enter fill the screen. Its icon is the picture "Icon" of the folder assets/icon.
namespace Window {
// False: there is no display to open it on. It is as large as the file says in which the last one kept its size, or
// else fits the screen.
bool Open(const char* title, const std::string& sizeFile = "");
bool IsOpen();
// Keeps its size for the next time.
void Close();
// Hands on what the player did since the last step, and waits until the next one is due.
void ProcessInputAndWait();
// Whether somebody sits before it with keys to steer by, as no phone has.
bool HasKeyboard();
// Whether this step has a picture: there is time for it, or the last one is some steps old.
bool ShouldDrawFrame();

// Shows a page of the web, or a file, in the player's browser. Without a window it is only noted in the log.
void OpenWebPage(const std::string& url);
// Lets the player paste it elsewhere.
void CopyToClipboard(const std::string& text);
// The languages of the player's desktop, the dearest first: "vi", "en".
std::vector<std::string> GetPreferredLanguages();
}  // namespace Window
