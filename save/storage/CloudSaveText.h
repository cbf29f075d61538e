#pragma once
#include <optional>

#include "save/storage/CloudCopy.h"

// Formats a cloud save as a single text for the server: JSON with one member for each record.
std::string SerializeCloudSave(const UserDataCloud& cloudSave);
// Parses the text of a cloud save. Returns nullopt if the text is invalid, too large, or lacks the User record.
std::optional<UserDataCloud> ParseCloudSave(const std::string& serializedSave);

// Returns the last completed zone in a cloud save.
int GetLastCompletedZone(const UserDataCloud& cloudSave);
// Returns the ID of the saved game in a cloud save, see GeneralSave::SavedGameId.
std::string GetSavedGameId(const UserDataCloud& cloudSave);
