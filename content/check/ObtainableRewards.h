#pragma once
#include <map>
#include <string>

#include "content/database/Schema.h"

// Adds an error for each type that exists in the code but that players cannot obtain from any table row. Checks
// currencies, rewards, stats, stars, and ways to get a hero or pet.
void CheckAllRewardsObtainable(const Schema& schema, const std::map<std::string, Sheet>& sheets, FileErrors& errors);
