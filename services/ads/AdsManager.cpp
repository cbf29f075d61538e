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
enum class AdResult { NotRewarded, Rewarded };

NullRewardVideoAdapter nullAdapter;
IRewardVideoAdapter* rewardedVideo = &nullAdapter;
std::function<void(bool)> pendingCallback;  // the callback of the current request; null if there is none
bool isShowingAd = false;
AdResult resultOfShownAd = AdResult::NotRewarded;

// Uses up a free ad ticket. Returns false if the player has none.
bool TrySpendFreeAdTicket() {
    if (!Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1)) return false;
    Save::User.SubtractFreeADSTicket();
    Save::MarkRecordsChanged();
    return true;
}

// Whether the player gets the reward without an ad, because of a membership or a ticket. Uses up the ticket.
bool TrySkipAd() { return WasAdFreeMemberAt(UnbiasedTime::UtcNow()) || TrySpendFreeAdTicket(); }

void CountRewardedAd() {
    Save::General.CountRewardedAd();
    Save::MarkRecordsChanged();
}

void ReportResult(const std::function<void(bool)>& callback, AdResult result) {
    callback(result == AdResult::Rewarded);
}

void CompleteRequest(AdResult result) {
    const std::function<void(bool)> callback = std::move(pendingCallback);
    pendingCallback = nullptr;  // before the call, because the callback can request the next ad
    if (callback) ReportResult(callback, result);
}

void OnAdRewarded(const Placement&) {
    resultOfShownAd = AdResult::Rewarded;
    Save::General.SetLastTimeWatchReward();
    // The record counts an ad twice if the player has watched it, and once if the player has skipped it with a ticket
    // or a membership.
    CountRewardedAd();
    CountRewardedAd();
}

// Called when the ad has closed or could not be shown. The game continues only after this call.
void OnAdClosed() {
    if (!isShowingAd) return;
    isShowingAd = false;
    Log("@@@ OnRewardedVideoAdClosed False");
    On::RewardedVideoAdClose.Post();
    CompleteRequest(resultOfShownAd);
}

void LogPause(bool isPaused) { Log(std::string("@@@ OnApplicationPause ") + (isPaused ? "True" : "False")); }

void ShowAd(const std::string& placementId) {
    isShowingAd = true;
    resultOfShownAd = AdResult::NotRewarded;
    Log("@@@ OnRewardedVideoAdOpened True");
    On::RewardedVideoAdOpen.Post();
    rewardedVideo->Show(AdLocation::GetPlacement(placementId));
}

// Waits until the function that has requested the ad has returned. Callers do not expect their callback before.
WaitUntil CallerHasReturned() { return NextFrame(); }

Task<> RejectRequest(std::function<void(bool)> callback) {
    co_await CallerHasReturned();
    ReportResult(callback, AdResult::NotRewarded);
}

enum class AdRule { Skippable, Required };  // whether a membership or a ticket can replace the ad

Task<> RequestReward(std::function<void(bool)> callback, std::string placementId, AdRule rule) {
    if (AdsManager::IsAdRequestPending()) {
        co_await RejectRequest(std::move(callback));
        co_return;
    }
    pendingCallback = std::move(callback);
    co_await CallerHasReturned();
    const bool isAdSkipped = rule == AdRule::Skippable && TrySkipAd();
    if (isAdSkipped) {
        CountRewardedAd();
        CompleteRequest(AdResult::Rewarded);
    } else if (rewardedVideo->IsReady()) {
        ShowAd(placementId);
    } else {
        CompleteRequest(AdResult::NotRewarded);
    }
}
}  // namespace

void AdsManager::Init() {
    auto* adService = Game().GetService<IAdService>();
    rewardedVideo = adService->RewardVideo.get();
    rewardedVideo->OnRewarded.Subscribe(OnAdRewarded);
    rewardedVideo->OnClosed.Subscribe(OnAdClosed);
    rewardedVideo->OnShowFailed.Subscribe([](const AdError&) { OnAdClosed(); });
    Game().ApplicationPauseEvent.Subscribe(LogPause);
    Game().ApplicationPauseEvent.Subscribe([adService](bool isPaused) { adService->SetPause(isPaused); });
}

void AdsManager::ShowRewardedAd(std::function<void(bool)> onAdFinished, const std::string& placementId) {
    RequestReward(std::move(onAdFinished), placementId, AdRule::Skippable);
}

bool AdsManager::IsAdRequestPending() { return bool(pendingCallback); }

void AdsManager::ShowRewardedAdEvenToMembers(std::function<void(bool)> onAdFinished, const std::string& placementId) {
    RequestReward(std::move(onAdFinished), placementId, AdRule::Required);
}
