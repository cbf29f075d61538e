#pragma once
#include "app/Options.h"

// Something that the program can do. An option such as --bench selects the task; without an option, the program plays
// the game.
struct ProgramTask {
    static constexpr size_t Unlimited = SIZE_MAX;

    std::string Option;     // empty for playing the game
    std::string Arguments;  // names of the arguments, as shown in the help
    size_t MinArguments = 0, MaxArguments = 0;
    int (*Run)(const Options&);  // returns the program's exit code
    const char* Help;

    // Returns the selected task, or nullptr if there is no such task or the number of its arguments is wrong.
    static const ProgramTask* Find(const Options& options);
};
