#include "panels/rewards/Rewards.h"

#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/UIReward.h"
#include "save/Loot.h"
#include "services/ads/AdsManager.h"

void Rewards::GrantAndShow(const std::vector<LootData>& rewards, const std::string& source) {
    if (auto* rewardPopUp = FindPanel<UIReward>()) rewardPopUp->GrantAndShow(rewards, source);
    else Utils::Loot(rewards, source);
}

void Rewards::Show(const std::vector<LootData>& rewards, const std::string& reasonKey) {
    auto* rewardPopUp = FindPanel<UIReward>();
    if (!rewardPopUp) return;
    rewardPopUp->ShowReceivedRewards(rewards);
    if (reasonKey.empty()) return;
    rewardPopUp->txtReason->SetTerm(reasonKey);
    rewardPopUp->txtReason->Owner().SetActive(true);
}

void Rewards::ShowRewardedAd(std::function<void()> onRewardEarned, const std::string& placement) {
    auto onClosed = [onRewardEarned](bool isEarned) {
        if (isEarned) onRewardEarned();
        else ShowToast("Ads unavailable");
    };
    AdsManager::ShowRewardedAd(onClosed, placement);
}
