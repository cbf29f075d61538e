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
    // Called at the start of each process of the game, for example to set up the log. `folder` contains the data of the
    // simulated device. The process ends with quick_exit(), which does not destroy static objects.
    std::function<void(const std::string& folder)> OnAppStarted;
};

// Runs a test script until its end or its first error. Prints the error with its file and line. Returns the exit code
// of the program: 0 after success, otherwise 1.
int PlayScript(const ScriptOptions& options);
