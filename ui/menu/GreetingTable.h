#pragma once
#include <span>

// A panel or hint that opens automatically in the menu.
struct Greeting {
    enum Timing {
        Anytime,   // as soon as it is due while the menu is open
        AtOpening  // only if it is due when the menu opens, or when the greetings before it are done
    };
    Timing When = Anytime;
    const char* Panel = nullptr;  // template of the panel; nullptr = `Then` does everything
    bool (*IsDue)();
    void (*Then)() = [] {};  // called after the panel has opened
};

// Returns all greetings, in order of priority.
std::span<const Greeting> GetGreetings();
