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
// Uses up a free ad ticket. Returns false if the player has none.
bool SpendFreeAdTicket() {
    if (!Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1)) return false;
    Save::User.SubtractFreeADSTicket();
    Save::MarkRecordsChanged();
    return true;
}

NullRewardVideoAdapter nullAdapter;
IRewardVideoAdapter* video = &nullAdapter;
std::function<void(bool)> pendingCallback;  // the callback of the current request; null if there is none
bool isShowing = false, isRewarded = false;

void CountRewardedAd() {
    Save::General.AdsReward();
    Save::MarkRecordsChanged();
}

void CompleteRequest(bool isEarned) {
    if (auto callback = std::exchange(pendingCallback, nullptr)) callback(isEarned);
}

void OnRewardedHandler(const Placement&) {
    isRewarded = true;
    Save::General.SetLastTimeWatchReward();
    CountRewardedAd();
}

// Called when the ad has closed or could not be shown. The game continues only after this call.
void OnAdClosed() {
    if (!std::exchange(isShowing, false)) return;
    Log("@@@ OnRewardedVideoAdClosed False");
    On::RewardedVideoAdClose.Post();
    CompleteRequest(isRewarded);
}

enum class Skipping { Allowed, Forbidden };  // whether a membership or a ticket can replace the ad

Task<> RequestReward(std::function<void(bool)> callback, std::string placement, Skipping skipping) {
    if (pendingCallback) {  // there can be only one request at a time
        co_await NextFrame();
        co_return callback(false);
    }
    pendingCallback = std::move(callback);
    co_await NextFrame();
    bool canSkipAd = skipping == Skipping::Allowed;
    if (canSkipAd && (WasAdFreeMemberAt(UnbiasedTime::UtcNow()) || SpendFreeAdTicket())) {
        CountRewardedAd();
        co_return CompleteRequest(true);
    }
    if (!video->IsReady()) co_return CompleteRequest(false);
    isShowing = true;
    isRewarded = false;
    Log("@@@ OnRewardedVideoAdOpened True");
    On::RewardedVideoAdOpen.Post();
    video->Show(AdLocation::GetPlacement(placement));
}
}  // namespace

void AdsManager::Init() {
    auto* ads = Game().GetService<IAdService>();
    video = ads->RewardVideo.get();
    video->OnRewarded.Subscribe(OnRewardedHandler);
    video->OnClosed.Subscribe(OnAdClosed);
    video->OnShowFailed.Subscribe([](const AdError&) { OnAdClosed(); });
    Game().ApplicationPauseEvent.Subscribe([ads](bool isPaused) {
        Log(std::string("@@@ OnApplicationPause ") + (isPaused ? "True" : "False"));
        ads->SetPause(isPaused);
    });
}

void AdsManager::ShowRewardedAd(std::function<void(bool)> onCompleteShowAd, const std::string& placementId) {
    RequestReward(std::move(onCompleteShowAd), placementId, Skipping::Allowed);
}

bool AdsManager::IsAdRequestPending() { return bool(pendingCallback); }

void AdsManager::ForceRewardedAd(std::function<void(bool)> onCompleteShowAd, const std::string& placementId) {
    RequestReward(std::move(onCompleteShowAd), placementId, Skipping::Forbidden);
}
