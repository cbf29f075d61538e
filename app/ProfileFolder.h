#pragma once
#include <string>

// Creates the folder if it is missing. Returns an error message if the game cannot write there, and otherwise an empty
// text.
std::string CreateProfileFolder(const std::string& folder);
