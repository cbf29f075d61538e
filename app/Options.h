#pragma once
#include <cstdint>
#include <string>
#include <vector>

// The options and arguments of the command line.
struct Options {
    std::string Task;  // such as "--script" or "--bench"; empty = play in a window
    // The arguments of the task, such as the path of a test script.
    std::vector<std::string> Arguments;
    std::string ProfileFolder;  // the folder with the player's records; empty = the default profile
    uint64_t Seed = 1;
    bool OpensWindow = false;
    bool SkipsRendering = false;
    bool WritesLog = false;
    bool AddsCheatMenu = false;

    // The help text, with a line for each option.
    static const char* const Help;
    // Parses the arguments that follow the program's name. Returns false if a value is missing or invalid,
    // or if there is more than one task.
    bool Parse(const std::vector<std::string>& arguments);
};
