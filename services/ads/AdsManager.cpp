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
// False: he has none.
bool TakeTicket() {
    if (!Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1)) return false;
    Save::User.SubtractFreeADSTicket();
    Save::MarkChanged();
    return true;
}

NullRewardVideoAdapter standBy;
IRewardVideoAdapter* video = &standBy;
std::function<void(bool)> pending;  // who has asked and has no answer yet
bool isShowing = false, isRewarded = false;

void Count() {
    Save::General.AdsReward();
    Save::MarkChanged();
}

void Answer(bool isEarned) {
    if (auto callback = std::exchange(pending, nullptr)) callback(isEarned);
}

void OnRewardedHandler(const Placement&) {
    isRewarded = true;
    Save::General.SetLastTimeWatchReward();
    Count();
}

// The game goes on only when the ad is gone.
void OnGone() {
    if (!std::exchange(isShowing, false)) return;
    Log("@@@ OnRewardedVideoAdClosed False");
    On::RewardedVideoAdClose.Post();
    Answer(isRewarded);
}

Task<> Ask(std::function<void(bool)> answer, std::string placement, bool mayBeFree) {
    if (pending) {  // one ad at a time
        co_await NextFrame();
        co_return answer(false);
    }
    pending = std::move(answer);
    co_await NextFrame();
    bool isFree = mayBeFree && WasAdFreeMemberAt(UnbiasedTime::UtcNow());
    if (mayBeFree && !isFree) isFree = TakeTicket();
    if (isFree) {
        Count();
        co_return Answer(true);
    }
    if (!video->IsReady()) co_return Answer(false);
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
    video->OnClosed.Subscribe(OnGone);
    video->OnShowFailed.Subscribe([](const AdError&) { OnGone(); });
    Game().ApplicationPauseEvent.Subscribe([ads](bool isPaused) {
        Log(std::string("@@@ OnApplicationPause ") + (isPaused ? "True" : "False"));
        ads->SetPause(isPaused);
    });
}

void AdsManager::ShowRewardedAd(std::function<void(bool)> onCompleteShowAd, const std::string& placementId) {
    Ask(std::move(onCompleteShowAd), placementId, true);
}

bool AdsManager::IsWaitingForResult() { return bool(pending); }

void AdsManager::ShowVideo(std::function<void(bool)> onCompleteShowAd, const std::string& placementId) {
    Ask(std::move(onCompleteShowAd), placementId, false);
}
