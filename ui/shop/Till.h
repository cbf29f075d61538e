#pragma once
#include <functional>

#include "content/Loot.h"

// What every screen does where something is sold. The till itself shows the spinner, the toast of a failure and the
// goods, whoever asked and whenever the store answers.
namespace Till {

// Shows what has just become the player's.
void Celebrate(const std::vector<LootData>& goods);
// Lets the player pay for a product, unless he has it already. The callback runs once its goods are his, and only if
// the scene is still the same. Screens that must follow every purchase listen to PurchaseRewarded.
void Pay(const std::string& product, std::function<void()> paid = {});
// Shows what was granted while the player was not in the menu, if anything was.
void ShowLateGoods();

}  // namespace Till
