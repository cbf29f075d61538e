#pragma once
#include <string>

#include "engine/device/Task.h"

// The player's country, and the tier that the server assigns to this country. The game fetches both once per
// installation.
namespace UserTierDefinition {

// Fetches the player's country from the server, and the tier that the server assigns to this country. Does not fetch
// them again if they are already stored. If this fails, the next start of the game tries again.
Task<> FetchUserTierDefinition();

// Returns the tier of the player's country. The default is 3.
int Tier();
// Return an empty string if the country is unknown.
std::string Country();
std::string CountryCode();

}  // namespace UserTierDefinition
