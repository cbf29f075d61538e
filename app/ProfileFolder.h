#pragma once
#include <string>

// Makes the folder if it is missing. Says what is wrong if nothing can be kept there, and otherwise nothing.
std::string CreateProfileFolder(const std::string& folder);
