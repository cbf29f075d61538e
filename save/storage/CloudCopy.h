#pragma once
#include <map>
#include <string>

// A cloud save. Contains the text of each record by its name in the cloud save. Records that stay on the device are
// missing or empty.
using UserDataCloud = std::map<std::string, std::string>;

namespace DatasaveManager {
// Creates a cloud save of all records that belong to the player.
UserDataCloud NewUserDataCloud();
// Replaces the saved game with a cloud save, then restores missing purchases. Makes `newOwnerId` the owner of the saved
// game. If `newOwnerId` is empty, keeps the owner in the cloud save. Returns false and changes nothing if any record is
// unreadable.
bool OverwriteCurrentUserData(const UserDataCloud& cloudSave, const std::string& newOwnerId = "");
}  // namespace DatasaveManager
