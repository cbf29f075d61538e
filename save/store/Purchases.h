#pragma once
#include "content/Loot.h"

// What the player gets for his money.
namespace Purchases {

// Gives him the goods of a product that has been paid for, and tells which; nothing for a product that is not sold.
std::vector<LootData> Grant(const std::string& product);

// His first diamonds come twice.
bool IsFirstGem();

}  // namespace Purchases
