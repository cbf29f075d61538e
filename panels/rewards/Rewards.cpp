#include "panels/rewards/Rewards.h"

#include "panels/SceneRoot.h"
#include "panels/dialogs/Tell.h"
#include "panels/rewards/UIReward.h"
#include "save/Loot.h"
#include "services/ads/AdsManager.h"

void Rewards::Give(const std::vector<LootData>& rewards, const std::string& source) {
    if (auto* popup = FindPanel<UIReward>()) popup->ShowReward(rewards, true, source);
    else Utils::Loot(rewards, source);
}

void Rewards::Show(const std::vector<LootData>& given, const std::string& reason) {
    auto* popup = FindPanel<UIReward>();
    if (!popup) return;
    popup->ShowReward(given, false, "");
    if (reason.empty()) return;
    popup->txtReason->SetTerm(reason);
    popup->txtReason->Owner().SetActive(true);
}

void Rewards::WatchFor(std::function<void()> earned, const std::string& placement) {
    auto answered = [earned](bool isEarned) {
        if (isEarned) earned();
        else Tell("Ads unavailable");
    };
    AdsManager::ShowRewardedAd(answered, placement);
}
