/*
 * Simulates rewarded ads and grants their reward. ShowRewardedAd() starts Answer(), which waits
 * for a later frame, runs Watch() and passes its result to the callback. Watch() skips the ad for
 * members and ticket holders; otherwise the ending that a script has chosen decides whether the
 * player earns the reward.
 */
#include "services/AdsManager.h"

#include "engine/Log.h"
#include "engine/Task.h"
#include "engine/Time.h"
#include "engine/script/Script.h"
#include "framework/Events.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/store/Vip.h"

namespace {
// No network sells ads to this game yet. A moment of waiting plays the part of one; scripts say how it ends.
enum class Ending { Reward, Close, Fail } ending = Ending::Reward;

const ScriptCommand ad(
    "ad reward|close|fail", "how ads end from now on: watched, closed too early, or there is none",
    [](ScriptWords& words) {
        if (words.Take("reward")) ending = Ending::Reward;
        else if (words.Take("close")) ending = Ending::Close;
        else if (words.Take("fail")) ending = Ending::Fail;
        else throw ScriptFault{"an ad ends with reward, close or fail"};
    },
    ScriptCommand::Lasting);

When RealSeconds(double seconds) {
    return {[end = Time::Real() + seconds] { return Time::Real() >= end; }};
}

// Memberships are checked first, so that members do not spend tickets. A spent ticket is saved at
// once.
bool IsFree() {
    if (Save::VipMember.IsSubscribed() || Save::NewVipMember.IsBoughtPremium) return true;
    if (!Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1)) return false;
    Save::User.SubtractFreeADSTicket();
    Save::User.Save();
    return true;
}

Task<bool> Watch(std::string placement) {
    if (IsFree()) {
        co_await RealSeconds(0);
    } else {
        if (ending == Ending::Fail) co_return false;
        Log("[AdsManager] an ad for " + (placement.empty() ? "a reward" : placement));
        On::RewardedVideoAdOpen.Post();
        co_await RealSeconds(1);
        On::RewardedVideoAdClose.Post();
        // Checked after the close event, so that an ad closed too early still posts both events.
        if (ending == Ending::Close) co_return false;
        Save::General.SetLastTimeWatchReward();
    }
    Save::General.AdsReward();
    Save::General.Save();
    co_return true;
}

bool isAsked = false;  // and the answer has not come yet

Task<> Answer(std::function<void(bool)> callback, std::string placement) {
    // The callback therefore never runs inside ShowRewardedAd(), even if no ad is shown.
    co_await When{[asked = Time::Frame()] { return Time::Frame() > asked; }};
    bool isEarned = co_await Watch(std::move(placement));
    // Reset before the callback, so that the callback can ask for another ad.
    isAsked = false;
    callback(isEarned);
}
}  // namespace

// While one request is unanswered, further ones are dropped and their callbacks are never called.
void AdsManager::ShowRewardedAd(std::function<void(bool)> onCompleteShowAd, const std::string& placementId) {
    if (!std::exchange(isAsked, true)) Answer(std::move(onCompleteShowAd), placementId);
}
