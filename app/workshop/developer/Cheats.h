#pragma once
#include <span>

// A shortcut for developers and play scripts.
struct Cheat {
    const char* Name;   // name of the button, also used by scripts
    const char* Label;  // N means the number that the developer has entered
    bool (*IsOffered)();
    void (*Run)(int number);
};

// Returns all cheats in the order of the developer panel.
std::span<const Cheat> GetAllCheats();
