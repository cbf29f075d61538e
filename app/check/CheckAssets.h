#pragma once
#include <string>

// Checks all content files of the game, with the tables from `tableFolder`, and prints each error with file and line.
// Returns the program's exit code.
int RunAssetCheckCommand(const std::string& tableFolder);
