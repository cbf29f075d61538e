#pragma once
#include <cstdint>
#include <string>
#include <vector>

// What the command line says.
struct Options {
    std::string Task;                    // "--script", "--bench"; empty: somebody wants to play
    std::vector<std::string> Arguments;  // of the task
    std::string Profile;                 // the folder that keeps what the player owns; empty: the usual one
    uint64_t Seed = 1;
    bool Window = false;
    bool SkipsRendering = false;
    bool Log = false;
    bool IsDeveloper = false;

    // A line for each of the options that go with a task.
    static const char* const Help;
    // Reads the words behind the program's name. False: they make no sense.
    bool Parse(const std::vector<std::string>& arguments);
};
