#pragma once
#include <functional>
#include <string>

// Ads that a player watches for a reward.
namespace AdsManager {

// Once, when the services exist.
void Init();

// Asks for one. The answer always comes, once, on a later step: whether the reward is earned. Members and free tickets
// earn it without an ad. It comes whatever has become of the screen that asked, so that what was watched for is given.
// Whoever asks before that is told no.
void ShowRewardedAd(std::function<void(bool)> onCompleteShowAd, const std::string& placementId = "");
// The same for a screen that honours members and tickets by itself: only a watched ad earns the reward.
void ShowVideo(std::function<void(bool)> onCompleteShowAd, const std::string& placementId);
// Somebody waits for his answer.
bool IsWaitingForResult();

}  // namespace AdsManager
