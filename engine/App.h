#pragma once
#include <string>

#include "engine/base/Event.h"

// What the device tells the game.
EVENT(Background, 1001)
EVENT(Foreground, 1002)
EVENT(Quit, 1003)
EVENT(LostFocus, 1004)  // the player has turned to another window; the app runs on and is still seen
EVENT(GotFocus, 1005)

// The program as the device sees it.
namespace App {
// Begins the game with a scene. All that it keeps lies in the folder. False: there is no such scene.
bool Start(const std::string& folder, const std::string& sceneName);
bool IsRunning();
// Opens the preferences in that folder, as Begin has tried to. False: they are locked, or cannot be written.
bool OpenPreferences();
// Lets 1/60 s pass: what the player does, the world, and a picture if somebody looks. With a window it keeps to the
// clock. False once the app has ended.
bool RunStep();

// Draws what is to be seen now, and saves it as PNG if a path is given. False: it could not be saved.
bool DrawFrame(const std::string& screenshotPath = "");

// Sends the app behind others, where it stands still, and back.
void SetBackground(bool inBackground);
// The player turns to another window, which lets go whatever he held, and back.
void SetFocus(bool hasFocus);
bool HasFocus();
// Puts its window away: it stands still as in the background, until SetBackground(false).
void Minimise();
// The device has slept, and its player with it: what was on the screen was put away meanwhile.
void HandleDeviceWakeUp();
// That is why it is in the background, and not because a phone has left it.
bool IsMinimised();
// For how many seconds it has stood still, in the background or on a device that slept.
double GetSecondsSuspended();
// Ends the app as the player does; On::Quit is the last that the game hears.
void Quit();
}  // namespace App
