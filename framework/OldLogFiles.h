#pragma once
#include <string>

// Deletes the log files in a folder that are three or more days old.
void DeleteOldLogFiles(const std::string& folder);
