#pragma once
#include <string>

// Leaves the game idle for an hour in a forked process. Returns a description of everything that has become slower or
// uses more memory, such as "the memory has grown by 80 KB". Returns an empty string if there is no such growth.
std::string DescribeLeaksInIdleGame();
