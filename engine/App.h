#pragma once
#include <string>

#include "engine/base/Event.h"

// Events from the operating system.
EVENT(Background, 1001)
EVENT(Foreground, 1002)
EVENT(Quit, 1003)
EVENT(LostFocus, 1004)  // another window has the focus; the game remains visible and continues
EVENT(GotFocus, 1005)

// The life cycle of the application.
namespace App {
// Opens the preferences in `profileFolder` and loads the first scene. Returns false if the scene does not exist.
bool Start(const std::string& profileFolder, const std::string& firstScene);
bool IsRunning();
// Tries again to open the preferences after Start() could not open them. Returns false if the file is locked or cannot
// be written.
bool OpenPreferencesFile();
// Runs one step of 1/60 s. With a window, also processes input, waits until the step is due, and draws a frame if there
// is time. Does not update the world while the application is in the background. Returns false after the application
// has ended.
bool RunMainLoopStep();

// Draws the current frame and saves it as a PNG file if a path is given. Returns false if the file cannot be saved.
bool DrawFrame(const std::string& screenshotPath = "");

// Stops the simulation and the sound until MoveToForeground().
void MoveToBackground();
void MoveToForeground();
// Sets whether the window has the focus. Losing it releases all fingers and keys.
void SetFocus(bool hasFocus);
bool HasFocus();
// Called when the window is minimised. Moves the application to the background.
void Minimise();
// Handles a standby of the device as if the window had been minimised during that time.
void HandleDeviceWakeUp();
// Whether the application is in the background because its window is minimised.
bool IsMinimised();
// Returns the seconds since the last simulation step. This can be hours if the device was in standby or the application
// was in the background.
double GetSecondsSinceLastUpdate();
// Ends the application. Posts On::Quit first, then closes the preferences.
void Quit();
}  // namespace App
