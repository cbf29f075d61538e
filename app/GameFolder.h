#pragma once
#include <string>

// Lets the game work in the folder that holds its assets, whichever one it is called from. False: there are none.
bool EnterGameFolder();

// A path as whoever calls the game means it: seen from the folder in which he is.
std::string ResolveCallerPath(const std::string& path);
