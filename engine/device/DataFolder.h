#pragma once
#include <string>
#include <system_error>

// Returns the user's data folder for the application, usually ~/.local/share/NAME. Returns an empty string if there is
// none.
std::string GetDataFolder(const std::string& appName);

// Creates the folder if necessary and denies access to other users. Keeps the permissions of a shared folder such as
// /tmp, in which all users may write.
void CreatePrivateFolder(const std::string& path, std::error_code& error);
