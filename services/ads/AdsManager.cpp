// Shows rewarded ads. The game can request only one ad at a time. Each request ends with exactly one call of its
// callback, no matter whether the ad was watched, skipped with a ticket or not available.
#include "services/ads/AdsManager.h"

#include "engine/base/Log.h"
#include "framework/Events.h"
#include "framework/UnbiasedTime.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/player/Vip.h"
#include "services/RunInBackground.h"
#include "services/ads/AdLocation.h"
#include "services/ads/AdService.h"

namespace {
using RewardCallback = std::function<void(bool)>;  // its argument is whether the player has earned the reward

NullRewardVideoAdapter nullAdapter;
IRewardVideoAdapter* rewardedVideo = &nullAdapter;

struct AdRequest {
    RewardCallback OnFinished;
    bool IsAdOpen = false;
    bool HasEarnedReward = false;  // by watching the ad
};
std::optional<AdRequest> currentRequest;

// Writes an event to the log. The prefix makes the events of ads easy to find.
void LogAdEvent(const std::string& event, bool value) { Log("@@@ " + event + (value ? " True" : " False")); }

void EndRequest(bool isRewarded) {
    // Clear the request before the call, because the callback can request the next ad.
    const std::optional<AdRequest> request = std::exchange(currentRequest, std::nullopt);
    if (request && request->OnFinished) request->OnFinished(isRewarded);
}

// Returns false if the player has no ticket that replaces an ad.
bool TryUseAdTicket() {
    if (!Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1)) return false;
    Save::User.SubtractFreeADSTicket();
    return true;
}

// An ad that the player has watched counts twice for the achievement.
constexpr int ProgressForWatchedAd = 2, ProgressForSkippedAd = 1;

void AddAchievementProgress(int progress) {
    for (int i = 0; i < progress; i++) Save::General.CountRewardedAd();
    Save::MarkRecordsChanged();
}

void ShowAd(const std::string& placementId) {
    currentRequest->IsAdOpen = true;
    LogAdEvent("OnRewardedVideoAdOpened", true);
    On::RewardedVideoAdOpen.Post();
    rewardedVideo->Show(AdLocation::GetPlacement(placementId));
}

void OnAdRewarded(const Placement&) {
    if (currentRequest) currentRequest->HasEarnedReward = true;
    Save::General.SetLastTimeWatchReward();
    AddAchievementProgress(ProgressForWatchedAd);
}

// Called when the ad has closed or could not be shown. The game continues only after this call.
void OnAdClosed() {
    if (!currentRequest || !currentRequest->IsAdOpen) return;
    currentRequest->IsAdOpen = false;
    LogAdEvent("OnRewardedVideoAdClosed", false);
    On::RewardedVideoAdClose.Post();
    EndRequest(currentRequest->HasEarnedReward);
}

enum class AdRule { Skippable, Required };  // whether a membership or a ticket can replace the ad

Task<> StartRequest(std::string placementId, AdRule rule) {
    co_await NextFrame();  // callers do not expect their callback before their request has returned
    const bool canSkipAd = rule == AdRule::Skippable && (WasAdFreeMemberAt(UnbiasedTime::UtcNow()) || TryUseAdTicket());
    if (canSkipAd) {
        AddAchievementProgress(ProgressForSkippedAd);
        EndRequest(/*isRewarded=*/true);
    } else if (rewardedVideo->IsReady()) {
        ShowAd(placementId);
    } else {
        EndRequest(/*isRewarded=*/false);
    }
}

Task<> RejectRequest(RewardCallback callback) {
    co_await NextFrame();
    if (callback) callback(/*isRewarded=*/false);
}

void RequestReward(RewardCallback callback, const std::string& placementId, AdRule rule) {
    if (AdsManager::IsAdRequestPending()) {
        RunInBackground(RejectRequest(std::move(callback)));
    } else {
        currentRequest = AdRequest{.OnFinished = std::move(callback)};
        RunInBackground(StartRequest(placementId, rule));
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

bool AdsManager::IsAdRequestPending() { return currentRequest.has_value(); }
