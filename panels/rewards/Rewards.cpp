#include "panels/rewards/Rewards.h"

#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/UIReward.h"
#include "save/Loot.h"
#include "services/ads/AdsManager.h"

void Rewards::GrantAndShow(const std::vector<LootData>& rewards, const std::string& source) {
    if (auto* popup = FindPanel<UIReward>()) popup->ShowReward(rewards, true, source);
    else Utils::Loot(rewards, source);
}

void Rewards::Show(const std::vector<LootData>& rewards, const std::string& reasonKey) {
    auto* popup = FindPanel<UIReward>();
    if (!popup) return;
    popup->ShowReward(rewards, false, "");
    if (reasonKey.empty()) return;
    popup->txtReason->SetTerm(reasonKey);
    popup->txtReason->Owner().SetActive(true);
}

void Rewards::ShowRewardedAd(std::function<void()> onRewardEarned, const std::string& placement) {
    auto onClosed = [onRewardEarned](bool isEarned) {
        if (isEarned) onRewardEarned();
        else ShowToast("Ads unavailable");
    };
    AdsManager::ShowRewardedAd(onClosed, placement);
}
