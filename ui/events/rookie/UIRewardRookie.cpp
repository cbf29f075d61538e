/*
 * Shows one points milestone of the rookie board and grants its reward on a tap. Set() reads the
 * player's record to choose between chest and icon, claimed and unclaimed. It also stores the
 * entity that OnClick() and ClaimReward() need, so it has to run first.
 */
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
    txtPoint->SetText(std::to_string(reward.Point));
    const bool showsRewardIcon = reward.Show;
    imgChest->Owner().SetActive(!showsRewardIcon);
    if (showsRewardIcon) ShowRewardIcon(reward.Rewards.front(), isClaimed);
    else imgChest->SetPicture(isClaimed ? "Chest/HeroicOpen" : "Chest/Heroic");
    objRecived->SetActive(showsRewardIcon && isClaimed);  // a claimed chest is open instead
    SetClaimAnimationVisible(Save::Rookie.CanClaimMilestone(reward));
}

void UIRewardRookie::ShowRewardIcon(const LootData& reward, bool isClaimed) {
    UIRewardItem::ReplaceIcons(Utils::GetDisplayedRewards({reward}, isClaimed), *content);
}

void UIRewardRookie::SetClaimAnimationVisible(bool isVisible) {
    objEff->SetActive(isVisible);
    Owner().FindComponentInChildren<RotateAnimation>()->SetEnabled(isVisible);
}

void UIRewardRookie::OnClick() {
    // If the milestone needs 100 points, a tap at 80 shows the toast. At 100 or more,
    // CanClaimMilestone() decides, and if it refuses, the tap does nothing.
    if (Save::Rookie.Point < entity->Point) ShowToast("You need to complete the quest to get the reward");
    else if (Save::Rookie.CanClaimMilestone(*entity)) ClaimReward();
}

// Does not check again whether the reward can be claimed, so call it only after
// CanClaimMilestone() has agreed.
void UIRewardRookie::ClaimReward() {
    Save::Rookie.ClaimMilestone(entity->Id);
    Save::MarkRecordsChanged();
    FirebaseManager::OnClaimRewardRookie(entity->Id);
    Rewards::GrantAndShow(entity->Rewards);
}
