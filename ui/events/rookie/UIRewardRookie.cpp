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

void UIRewardRookie::Set(const RookieRewardEntity& milestone) {
    entity = &milestone;
    bool isClaimed = Contains(Save::Rookie.Rewarded, milestone.Id);
    bool canClaim = Save::Rookie.CanClaimMilestone(milestone);
    txtPoint->SetText(std::to_string(milestone.Point));
    imgChest->Owner().SetActive(!milestone.Show);
    imgChest->SetPicture(isClaimed ? "Chest/HeroicOpen" : "Chest/Heroic");
    if (milestone.Show)
        UIRewardItem::ShowAll(Utils::GetDisplayedRewards({milestone.Rewards.front()}, isClaimed), *content);
    objRecived->SetActive(milestone.Show && isClaimed);
    objEff->SetActive(canClaim);
    Owner().FindInChildren<RotateAnimation>()->SetEnabled(canClaim);
}

void UIRewardRookie::OnClick() {
    if (Save::Rookie.Point < entity->Point) return ShowToast("You need to complete the quest to get the reward");
    if (!Save::Rookie.CanClaimMilestone(*entity)) return;
    Save::Rookie.Reward(entity->Id);
    Save::MarkChanged();
    FirebaseManager::OnClaimRewardRookie(entity->Id);
    Rewards::Grant(entity->Rewards, "");
}
