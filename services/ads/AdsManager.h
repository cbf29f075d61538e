#pragma once
#include <functional>
#include <string>

// Shows ads that players watch for a reward.
namespace AdsManager {

// Called once, after the services have been created.
void Init();

// Shows a rewarded ad. Members and players with a free ad ticket get the reward without an ad. Calls the callback once,
// in a later frame, and passes whether the player has earned the reward. Passes false if another request is still open.
void ShowRewardedAd(std::function<void(bool)> onAdFinished, const std::string& placementId = "");
// Shows a rewarded ad even to members and players with free ad tickets. For screens that handle memberships and tickets
// themselves.
void ShowRewardedAdEvenToMembers(std::function<void(bool)> onAdFinished, const std::string& placementId);
// Whether a request is still waiting for its result.
bool IsAdRequestPending();

}  // namespace AdsManager
