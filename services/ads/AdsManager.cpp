#include "services/ads/AdsManager.h"

#include "engine/device/Task.h"
#include "framework/Events.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/store/Vip.h"
#include "services/ads/AdService.h"

namespace {
bool IsFree() {
    if (Save::VipMember.IsSubscribed() || Save::NewVipMember.IsBoughtPremium) return true;
    if (!Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1)) return false;
    Save::User.SubtractFreeADSTicket();
    Save::User.Save();
    return true;
}

Task<bool> Watch(std::string placement) {
    if (!IsFree()) {
        auto* ads = Game().GetService<IAdService>();
        if (!ads || !ads->IsReady()) co_return false;
        On::RewardedVideoAdOpen.Post();
        bool isWatched = co_await ads->ShowRewardVideo(std::move(placement));
        On::RewardedVideoAdClose.Post();
        if (!isWatched) co_return false;
        Save::General.SetLastTimeWatchReward();
    }
    Save::General.AdsReward();
    Save::General.Save();
    co_return true;
}

bool isAsked = false;  // and the answer has not come yet

Task<> Answer(std::function<void(bool)> callback, std::string placement) {
    co_await NextFrame();
    bool isEarned = co_await Watch(std::move(placement));
    isAsked = false;
    callback(isEarned);
}
}  // namespace

void AdsManager::ShowRewardedAd(std::function<void(bool)> onCompleteShowAd, const std::string& placementId) {
    if (!std::exchange(isAsked, true)) Answer(std::move(onCompleteShowAd), placementId);
}
