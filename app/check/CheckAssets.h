#pragma once
#include <string>

// Looks through all that the game loads, with the tables of that folder, and prints each mistake with file and line.
// Returns what the program shall end with.
int CheckAssets(const std::string& tableFolder);
