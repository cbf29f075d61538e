#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

struct ScriptOptions {
    std::string File;
    std::string Folder;                          // folder of the simulated device; empty = a temporary folder
    std::string FirstScene;                      // scene that `start` loads
    std::vector<std::string> IndependentScenes;  // other scenes that `start` can load
    std::string LoadedEvent;  // name of the event that is posted when the player's records are loaded
    uint64_t Seed = 1;
    std::string WindowTitle;  // title of a window that shows the game in real time; empty = no window
    // Called with the device's folder in each new process of the game, for example to set up the log. The process ends
    // with quick_exit(). Without this callback, the log is not printed.
    std::function<void(const std::string& folder)> OnAppStarted;
};

// Runs a play script until its end or its first error. Prints the error with its file and line. Returns the exit code
// of the program: 0 after success, otherwise 1.
int PlayScript(const ScriptOptions& options);
