#pragma once
#include <map>
#include <string>

#include "content/database/Schema.h"

// Adds an error for each currency, reward, stat, star, and way to get a hero or pet that exists in the code but in no
// table row that players can reach.
void CheckAllRewardsObtainable(const Schema& schema, const std::map<std::string, Sheet>& sheets, FileErrors& errors);
