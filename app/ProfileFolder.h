#pragma once
#include <string>

// Creates the folder if it is missing. Returns an error message if the folder is not writable, or an empty string on
// success.
std::string CreateProfileFolder(const std::string& path);
