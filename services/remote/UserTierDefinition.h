#pragma once
#include <string>

#include "engine/device/Task.h"

// The player's country and its tier, a group of countries. The game fetches both once per installation.
namespace UserTierDefinition {

// Fetches the country and tier unless they are already stored, and logs them. If this fails, the next start of the game
// tries again.
Task<> FetchUserTierDefinition();

// Returns the player's tier, or 3 if it is unknown.
int Tier();
// Return an empty text if the country is unknown.
std::string Country();
std::string CountryCode();

}  // namespace UserTierDefinition
