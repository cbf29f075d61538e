#pragma once
#include <map>
#include <string>

#include "content/database/Schema.h"

// Names each currency, reward, stat and star, and each way to get a hero or a pet, that the game knows and no row
// within a player's reach has.
void CheckAllRewardsObtainable(const Schema& schema, const std::map<std::string, Sheet>& sheets, FileErrors& errors);
