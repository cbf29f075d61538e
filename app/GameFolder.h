#pragma once
#include <string>

// Makes the folder that contains `assets` the working folder, so that the game can be started from anywhere. Returns
// false if there is no such folder.
bool ChangeToGameFolder();

// Resolves a path from the command line, which is relative to the folder from which the game was started.
std::string ResolveCommandLinePath(const std::string& path);
