#pragma once
#include <map>
#include <string>

// A cloud save: each record as text, by the name of its member. Records that stay on the device are missing or empty.
using UserDataCloud = std::map<std::string, std::string>;

namespace DatasaveManager {
// Creates a cloud save of all records that belong to the player.
UserDataCloud NewUserDataCloud();
// Replaces the saved game by a cloud save, then restores goods that were bought in that saved game on this device.
// `player` becomes its owner; if empty, the owner stays the same as in the cloud save. Returns false and changes
// nothing if any record is unreadable.
bool OverwriteCurrentUserData(const UserDataCloud& cloudSave, const std::string& player = "");
}  // namespace DatasaveManager
