#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

struct ScriptOptions {
    std::string File;
    std::string Folder;      // what the device keeps for the app; a fresh one, gone at the end, if empty
    std::string FirstScene;  // where `start` begins
    std::vector<std::string> IndependentScenes;  // scenes that need nothing of what the first one loads
    std::string LoadedEvent;                     // the event that tells that what the player owns is there
    uint64_t Seed = 1;
    std::string WindowTitle;  // the title of one that shows the play in step with the clock; none if empty
    // Is told the device's folder whenever the app begins; the app ends by quick_exit. Without it nothing is printed.
    std::function<void(const std::string& folder)> OnAppStarted;
};

// Plays a script from its first command to its last. Prints the first thing that does not hold, as FILE:LINE, what was
// expected and what was there. Returns what the program shall end with: 0 when every command held, else 1.
int PlayScript(const ScriptOptions& options);
