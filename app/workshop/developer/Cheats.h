#pragma once
#include <span>

// A command that developers and test scripts use to change the game's state.
struct Cheat {
    const char* Name;   // name of the button, which scripts also use
    const char* Label;  // label of the button; N = the number that the developer enters
    bool (*IsAvailable)();
    void (*Run)(int enteredNumber);
};

// Returns all cheats in the order in which the developer panel shows them.
std::span<const Cheat> GetAllCheats();
