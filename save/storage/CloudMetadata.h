#pragma once
#include <optional>

#include "save/storage/CloudCopy.h"

// The cloud copy as the one text that travels: JSON whose members are each the text of a record.
std::string ToMetadata(const UserDataCloud& cloudSave);
// Nothing unless all of it can be trusted: it is whole, neither too large nor too deep, holds the user's record, and
// names no class that this game does not have.
std::optional<UserDataCloud> FromMetadata(const std::string& metadata);

// The last zone that the copy's player has completed; nothing of the profile changes.
int GetLastCompletedZone(const UserDataCloud& cloudSave);
// GeneralSave::Progress: which one it is a copy of.
std::string GetProgressId(const UserDataCloud& cloudSave);
