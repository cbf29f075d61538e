#pragma once
#include <string>

// Prints the log and keeps it in the profile's folder, until the program ends. If the settings name a place where the
// team talks, it hears of each fault there.
void StartLogging(const std::string& profileFolder);
