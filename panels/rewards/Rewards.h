#pragma once
#include <functional>
#include <string>
#include <vector>

#include "content/Loot.h"

// What screens hand out. The scene may be gone when an answer comes: the player gets his due all the same.
namespace Rewards {

// Gives them to the player and shows them. `source` is as in Utils::Loot.
void Grant(const std::vector<LootData>& rewards, const std::string& source);
// Shows what has been given already. The reason is a term that says for what, where nothing else tells.
void Show(const std::vector<LootData>& rewards, const std::string& reason = "");
// Shows an ad for something, which happens once the ad has been watched; says so if there is none.
void ShowRewardedAd(std::function<void()> callback, const std::string& placement = "");

}  // namespace Rewards
