#include "ui/events/rookie/UIRewardRookie.h"

#include "panels/RotateAnimation.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Loot.h"
#include "save/Search.h"
#include "save/quests/Rookie.h"
#include "services/analytics/FirebaseManager.h"

COMPONENT(UIRewardRookie);

void UIRewardRookie::Set(const RookieRewardEntity& reward) {
    entity = &reward;
    const bool isClaimed = Contains(Save::Rookie.Rewarded, reward.Id);
    const bool canClaim = Save::Rookie.CanClaimMilestone(reward);
    txtPoint->SetText(std::to_string(reward.Point));
    const bool isShownAsChest = !reward.Show;
    imgChest->Owner().SetActive(isShownAsChest);
    if (isShownAsChest) imgChest->SetPicture(isClaimed ? "Chest/HeroicOpen" : "Chest/Heroic");
    else UIRewardItem::ReplaceIcons(Utils::GetDisplayedRewards({reward.Rewards.front()}, isClaimed), *content);
    objRecived->SetActive(isClaimed && !isShownAsChest);
    ShowClaimAnimation(canClaim);
}

void UIRewardRookie::ShowClaimAnimation(bool isVisible) {
    objEff->SetActive(isVisible);
    Owner().FindComponentInChildren<RotateAnimation>()->SetEnabled(isVisible);
}

void UIRewardRookie::OnClick() {
    if (Save::Rookie.Point < entity->Point) ShowToast("You need to complete the quest to get the reward");
    else if (Save::Rookie.CanClaimMilestone(*entity)) ClaimReward();
}

void UIRewardRookie::ClaimReward() {
    Save::Rookie.Reward(entity->Id);
    Save::MarkRecordsChanged();
    FirebaseManager::OnClaimRewardRookie(entity->Id);
    Rewards::GrantAndShow(entity->Rewards);
}
