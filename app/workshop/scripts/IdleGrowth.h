#pragma once
#include <string>

// Leaves the game idle for an hour in a forked process. Returns a description of what has become slower or uses more
// memory, or an empty text.
std::string FindGrowthWhileIdle();
