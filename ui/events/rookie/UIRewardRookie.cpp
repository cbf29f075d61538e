#include "ui/events/rookie/UIRewardRookie.h"

#include "panels/RotateAnimation.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Loot.h"
#include "save/Search.h"
#include "save/quests/Rookie.h"
#include "services/analytics/FirebaseManager.h"

COMPONENT(UIRewardRookie)

void UIRewardRookie::Set(const RookieRewardEntity& reward) {
    entity = &reward;
    bool isClaimed = Contains(Save::Rookie.Rewarded, reward.Id);
    bool canClaim = Save::Rookie.CanClaimMilestone(reward);
    txtPoint->SetText(std::to_string(reward.Point));
    imgChest->Owner().SetActive(!reward.Show);
    imgChest->SetPicture(isClaimed ? "Chest/HeroicOpen" : "Chest/Heroic");
    if (reward.Show)
        UIRewardItem::ReplaceIcons(Utils::GetDisplayedRewards({reward.Rewards.front()}, isClaimed), *content);
    objRecived->SetActive(reward.Show && isClaimed);
    objEff->SetActive(canClaim);
    Owner().FindComponentInChildren<RotateAnimation>()->SetEnabled(canClaim);
}

void UIRewardRookie::OnClick() {
    if (Save::Rookie.Point < entity->Point) return ShowToast("You need to complete the quest to get the reward");
    if (!Save::Rookie.CanClaimMilestone(*entity)) return;
    Save::Rookie.Reward(entity->Id);
    Save::MarkRecordsChanged();
    FirebaseManager::OnClaimRewardRookie(entity->Id);
    Rewards::GrantAndShow(entity->Rewards, "");
}
