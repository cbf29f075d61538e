#pragma once
#include <span>

// A short cut for developers.
struct Cheat {
    const char* Name;   // of its button, and for scripts
    const char* Label;  // N is the number that was typed in
    bool (*IsOffered)();
    void (*Run)(int number);
};

// All that there are, in the order in which the developers' panel lists them.
std::span<const Cheat> GetAllCheats();
