#pragma once
#include <functional>

#include "content/Loot.h"

// What every screen does where something is sold. The menu may be gone when an answer comes: then nothing is shown.
namespace Till {

// Shows what has just become the player's.
void Celebrate(const std::vector<LootData>& goods);
// Lets the player pay for a product, and shows what it brought. The callback runs if he has paid.
void Pay(const std::string& product, std::function<void()> paid = {});

}  // namespace Till
