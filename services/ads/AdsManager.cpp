// Shows rewarded ads. The game can request only one ad at a time. Each request ends with exactly one call of its
// callback, no matter whether the ad was watched, skipped with a ticket or not available.
#include "services/ads/AdsManager.h"

#include "engine/base/Log.h"
#include "framework/Events.h"
#include "framework/UnbiasedTime.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/player/Vip.h"
#include "services/ads/AdLocation.h"
#include "services/ads/AdService.h"

namespace {
using RewardCallback = std::function<void(bool)>;  // its argument is whether the player has earned the reward

NullRewardVideoAdapter nullAdapter;
IRewardVideoAdapter* rewardedVideo = &nullAdapter;
std::optional<RewardCallback> pendingRequest;
bool isShowingAd = false;
bool hasEarnedReward = false;  // by watching the current ad

// Writes an event to the log. The prefix makes the events of ads easy to find.
void LogAdEvent(const std::string& event, bool value) { Log("@@@ " + event + (value ? " True" : " False")); }

// Whether the player gets the reward without an ad, because of a membership or a ticket. Uses up the ticket.
bool TrySkipAd() {
    if (WasAdFreeMemberAt(UnbiasedTime::UtcNow())) return true;
    if (!Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1)) return false;
    Save::User.SubtractFreeADSTicket();
    Save::MarkRecordsChanged();
    return true;
}

// Counts an ad for the achievement. An ad that the player has watched counts twice, and one that the player has skipped
// with a ticket or a membership counts once.
void CountAd(bool wasWatched) {
    Save::General.CountRewardedAd();
    if (wasWatched) Save::General.CountRewardedAd();
    Save::MarkRecordsChanged();
}

void EndRequest(bool isRewarded) {
    // Clear the request before the call, because the callback can request the next ad.
    const std::optional<RewardCallback> request = std::exchange(pendingRequest, std::nullopt);
    if (request && *request) (*request)(isRewarded);
}

void ShowAd(const std::string& placementId) {
    isShowingAd = true;
    hasEarnedReward = false;
    LogAdEvent("OnRewardedVideoAdOpened", true);
    On::RewardedVideoAdOpen.Post();
    rewardedVideo->Show(AdLocation::GetPlacement(placementId));
}

void OnAdRewarded(const Placement&) {
    hasEarnedReward = true;
    Save::General.SetLastTimeWatchReward();
    CountAd(/*wasWatched=*/true);
}

// Called when the ad has closed or could not be shown. The game continues only after this call.
void OnAdClosed() {
    if (!isShowingAd) return;
    isShowingAd = false;
    LogAdEvent("OnRewardedVideoAdClosed", false);
    On::RewardedVideoAdClose.Post();
    EndRequest(hasEarnedReward);
}

enum class AdRule { Skippable, Required };  // whether a membership or a ticket can replace the ad

Task<> RequestReward(RewardCallback callback, std::string placementId, AdRule rule) {
    const bool isRejected = AdsManager::IsAdRequestPending();
    if (!isRejected) pendingRequest = callback;
    co_await NextFrame();  // callers do not expect their callback before this function has returned
    if (isRejected) {
        if (callback) callback(/*isRewarded=*/false);
    } else if (rule == AdRule::Skippable && TrySkipAd()) {
        CountAd(/*wasWatched=*/false);
        EndRequest(/*isRewarded=*/true);
    } else if (rewardedVideo->IsReady()) {
        ShowAd(placementId);
    } else {
        EndRequest(/*isRewarded=*/false);
    }
}
}  // namespace

void AdsManager::Init() {
    auto* adService = Game().GetService<IAdService>();
    rewardedVideo = adService->RewardVideo.get();
    rewardedVideo->OnRewarded.Subscribe(OnAdRewarded);
    rewardedVideo->OnClosed.Subscribe(OnAdClosed);
    rewardedVideo->OnShowFailed.Subscribe([](const AdError&) { OnAdClosed(); });
    Game().ApplicationPauseEvent.Subscribe([adService](bool isPaused) {
        LogAdEvent("OnApplicationPause", isPaused);
        adService->SetPause(isPaused);
    });
}

void AdsManager::ShowRewardedAd(std::function<void(bool)> onAdFinished, const std::string& placementId) {
    RequestReward(std::move(onAdFinished), placementId, AdRule::Skippable);
}

void AdsManager::ShowRewardedAdEvenToMembers(std::function<void(bool)> onAdFinished, const std::string& placementId) {
    RequestReward(std::move(onAdFinished), placementId, AdRule::Required);
}

bool AdsManager::IsAdRequestPending() { return pendingRequest.has_value(); }
