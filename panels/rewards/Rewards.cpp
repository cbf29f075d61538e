#include "panels/rewards/Rewards.h"

#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/UIReward.h"
#include "save/Loot.h"
#include "services/ads/AdsManager.h"

void Rewards::Grant(const std::vector<LootData>& rewards, const std::string& source) {
    if (auto* popup = FindPanel<UIReward>()) popup->ShowReward(rewards, true, source);
    else Utils::Loot(rewards, source);
}

void Rewards::Show(const std::vector<LootData>& rewards, const std::string& reason) {
    auto* popup = FindPanel<UIReward>();
    if (!popup) return;
    popup->ShowReward(rewards, false, "");
    if (reason.empty()) return;
    popup->txtReason->SetTerm(reason);
    popup->txtReason->Owner().SetActive(true);
}

void Rewards::ShowRewardedAd(std::function<void()> callback, const std::string& placement) {
    auto onClosed = [callback](bool isEarned) {
        if (isEarned) callback();
        else ShowToast("Ads unavailable");
    };
    AdsManager::ShowRewardedAd(onClosed, placement);
}
