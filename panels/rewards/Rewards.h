#pragma once
#include <functional>
#include <string>
#include <vector>

#include "content/Loot.h"

// Grants and shows rewards. The functions also work if the scene has no reward pop-up, for example because the scene
// changed before a callback ran.
namespace Rewards {

// Grants rewards to the player and shows them. `source` names the feature that grants them, see Utils::Loot(). Without
// a source, the rewards are not counted in the statistics.
void GrantAndShow(const std::vector<LootData>& rewards, const std::string& source = "");
// Shows rewards that the player has already received. `reasonKey` is the translation key of an optional explanation.
void Show(const std::vector<LootData>& rewards, const std::string& reasonKey = "");
// Shows a rewarded ad. Then calls `onRewardEarned` if the player has earned the reward, and shows a toast otherwise.
void ShowRewardedAd(std::function<void()> onRewardEarned, const std::string& placement = "");

}  // namespace Rewards
