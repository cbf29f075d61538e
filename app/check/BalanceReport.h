#pragma once
#include <string>

// Prints reports about the game's economy and difficulty, and the errors in them, such as a zone that is too hard.
// Returns false if there are errors. The tables in `tableFolder` must be loaded.
bool PrintAndCheckBalance(const std::string& tableFolder);
