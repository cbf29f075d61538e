#pragma once
#include <string>

// Prints the log and writes it to the folder Log in the profile until the program ends. Also sends errors to the team's
// Slack channel if the settings contain its address.
void StartLogging(const std::string& profileFolder);
