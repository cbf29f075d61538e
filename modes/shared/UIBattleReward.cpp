#include "modes/shared/UIBattleReward.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "modes/shared/MultiplyRewards.h"
#include "modes/shared/SideBattle.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/UIRewardItem.h"
#include "services/ads/AdsManager.h"

COMPONENT(UIBattleReward, UIBackableView);

std::string UIBattleReward::GetClaimButtonText(int rewardMultiplier) {
    return Format("{0} X{1}", Tr("Claim"), rewardMultiplier);
}

void UIBattleReward::ShowRewards(std::vector<LootData> rewards, int rewardMultiplierForAd) {
    lootRewards = std::move(rewards);
    adMultiplier = rewardMultiplierForAd;
    Show();
    txtXvalueAds->SetText(GetClaimButtonText(adMultiplier));
    UIRewardItem::ReplaceIcons(lootRewards, *contentReward);
    UIRewardItem::AnimateIcons(*contentReward);
    Run(ShowExitButton(), Segment::Real);
}

Routine UIBattleReward::ShowExitButton() {
    constexpr double delay = 1;  // seconds
    btnNoThank->SetActive(false);
    co_await Seconds(delay);
    btnNoThank->SetActive(true);
}

// Shows an ad and then multiplies the rewards. The player receives them even if the panel was closed during the ad.
void UIBattleReward::OnClaimAds() {
    if (!AcceptsInput()) return;
    isBusy = true;
    auto onAdClosed = [panel = Ref<UIBattleReward>(this), rewards = lootRewards, factor = adMultiplier,
                       source = Source](bool isRewardEarned) {
        if (isRewardEarned) MultiplyGrantedRewards(factor, rewards, source);
        if (panel) panel->OnAdClosed(isRewardEarned);
    };
    AdsManager::ShowRewardedAd(onAdClosed, Placement);
}

void UIBattleReward::OnAdClosed(bool isRewardEarned) {
    isBusy = false;
    if (isRewardEarned) OnClickNoThank();
    else ShowToast("Ads unavailable");
}

void UIBattleReward::MultiplyRewardsAndLeave(int factor) {
    MultiplyGrantedRewards(factor, lootRewards, Source);
    OnClickNoThank();
}

void UIBattleReward::OnClickNoThank() {
    isBusy = true;
    SideBattle::GetCurrent()->ReturnToMenu();
}

bool UIBattleReward::AndroidBackClick() {
    OnClickNoThank();
    return false;
}
