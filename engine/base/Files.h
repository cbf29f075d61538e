#pragma once
#include <optional>
#include <string>
#include <vector>

// Returns the whole content, or nullopt if the file cannot be read.
std::optional<std::string> ReadFile(const std::string& path);
// Replaces the file atomically, so that a crash leaves either the old or the new content. Returns false on failure.
bool WriteFile(const std::string& path, const std::string& content);
// Creates a temporary folder with a random name that only the current user can access.
std::string CreateTemporaryFolder();
// Returns a temporary folder that exists until the program ends. All calls return the same folder.
const std::string& GetSessionTemporaryFolder();
// Returns the sorted paths of all files in the folder and its subfolders whose names end with `suffix`.
std::vector<std::string> ListFiles(const std::string& folder, const std::string& suffix);
