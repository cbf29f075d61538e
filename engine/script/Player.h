#pragma once
#include <cstdint>
#include <string>

struct ScriptOptions {
    std::string File;
    std::string Folder;      // what the device keeps for the app; a fresh one, gone at the end, if empty
    std::string FirstScene;  // where `start` begins
    uint64_t Seed = 1;
};

// Plays a script from its first command to its last. Prints the first thing that does not hold, as FILE:LINE, what was
// expected and what was there. Returns what the program shall end with: 0 when every command held, else 1.
int PlayScript(const ScriptOptions& options);
