#pragma once
#include <optional>
#include <string>
#include <vector>

// The whole file, or nothing if it cannot be read.
std::optional<std::string> ReadFile(const std::string& path);
// Writes beside the file and renames, so that a crash leaves the old or the new one whole. False: it failed.
bool WriteFile(const std::string& path, const std::string& content);
// A new folder for a while, which is this user's alone. In the one that all users share, somebody else could have put
// his own files under a name that can be guessed.
std::string CreateTemporaryFolder();
// One that goes when the program ends, the same for whoever asks.
const std::string& GetSessionFolder();
// All files below a folder whose names end so, in the order of their names.
std::vector<std::string> ListFiles(const std::string& folder, const std::string& suffix);
