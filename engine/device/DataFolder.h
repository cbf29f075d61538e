#pragma once
#include <string>
#include <system_error>

// Where the user's system keeps what belongs to the app of that name: ~/.local/share/NAME, unless he has chosen another
// place. An empty text if there is none.
std::string GetDataFolder(const std::string& appName);

// Makes the folder if it is missing, and closes it to this machine's other users. One in which they may write, as in
// /tmp, is theirs too and stays open.
void CreatePrivateFolder(const std::string& path, std::error_code& error);
