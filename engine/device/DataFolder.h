#pragma once
#include <string>

// Where the user's system keeps what belongs to the app of that name: ~/.local/share/NAME, unless he has chosen another
// place. An empty text if there is none.
std::string DataFolder(const std::string& app);
