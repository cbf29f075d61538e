#pragma once
#include <map>
#include <string>

// Each carried record as a text, by its member's name. What stays on the device is missing or empty.
using UserDataCloud = std::map<std::string, std::string>;

namespace DatasaveManager {
// The copy of the profile that goes to the game's server.
UserDataCloud NewUserDataCloud();
// Puts such a copy in the place of the profile, and gives again what was paid into that progress on this device since.
// It is that player's from now on; if none is named, that of the guest who has made the copy. False: part of it cannot
// be read, and nothing has changed.
bool OverwriteCurrentUserData(const UserDataCloud& cloudSave, const std::string& player = "");
}  // namespace DatasaveManager
