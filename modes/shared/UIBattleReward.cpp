#include "modes/shared/UIBattleReward.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "modes/shared/SideBattle.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Loot.h"
#include "services/ads/AdsManager.h"

COMPONENT(UIBattleReward, UIBackableView)

namespace {
// Grants the rewards `factor - 1` times, because the player has already received them once.
void GrantRemaining(int factor, const std::vector<LootData>& rewards, const std::string& source) {
    while (--factor > 0) Utils::Loot(rewards, source);
}
}  // namespace

std::string UIBattleReward::GetClaimButtonText(int rewardMultiplier) {
    return Format("{0} X{1}", Tr("Claim"), rewardMultiplier);
}

void UIBattleReward::ShowRewards(std::vector<LootData> rewards, int adMultiplier) {
    lootRewards = std::move(rewards);
    xValueAds = adMultiplier;
    Show();
    txtXvalueAds->SetText(GetClaimButtonText(xValueAds));
    UIRewardItem::ReplaceIcons(lootRewards, *contentReward);
    UIRewardItem::AnimateIcons(*contentReward);
    Run(ShowExitButton(), Segment::Real);
}

Routine UIBattleReward::ShowExitButton() {
    btnNoThank->SetActive(false);
    co_await Seconds(1);
    btnNoThank->SetActive(true);
}

// Shows an ad and then multiplies the rewards. The player receives them even if the panel was closed during the ad.
void UIBattleReward::OnClaimAds() {
    if (!AcceptsInput()) return;
    busy = true;
    auto onAdFinished = [me = Ref<UIBattleReward>(this), rewards = lootRewards, factor = xValueAds,
                         source = Source](bool isEarned) {
        if (isEarned) GrantRemaining(factor, rewards, source);
        if (!me) return;
        me->busy = false;
        if (isEarned) me->OnClickNoThank();
        else ShowToast("Ads unavailable");
    };
    AdsManager::ShowRewardedAd(onAdFinished, Placement);
}

void UIBattleReward::MultiplyRewardsAndLeave(int factor) {
    GrantRemaining(factor, lootRewards, Source);
    OnClickNoThank();
}

void UIBattleReward::OnClickNoThank() {
    busy = true;
    SideBattle::GetCurrent()->ReturnToMenu();
}

bool UIBattleReward::AndroidBackClick() {
    OnClickNoThank();
    return false;
}
