#pragma once
#include <string>

#include "engine/device/Task.h"

// In which country the player lives, and which tier that is. It is asked for once in the life of an installation.
namespace UserTierDefinition {

// Reads what was learnt earlier, or asks, and logs it. Whatever goes wrong, the player is not told and the next start
// asks again.
Task<> FetchUserTierDefinition();

// 3 until it is known.
int Tier();
// Empty until they are known.
std::string Country();
std::string CountryCode();

}  // namespace UserTierDefinition
