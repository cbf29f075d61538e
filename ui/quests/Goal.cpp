#include "ui/quests/Goal.h"

#include "engine/device/Language.h"
#include "engine/world/Template.h"
#include "framework/Texts.h"
#include "panels/dialogs/ShowToast.h"

std::string FormatGoalText(const std::string& translationKey, uint64_t target) {
    if (target == 1 && Language::HasText(translationKey + "/1")) return Tr(translationKey + "/1");
    return Tr(translationKey, MathExtension::Show(double(target)));
}

void UIGoal::ShowGoal(const Goal& goal) {
    id = goal.Id;
    canClaim = goal.CanClaim();
    txtDes->SetText(goal.Text);
    txtProgress->SetText(MathExtension::Show(double(goal.Current)) + "/" + MathExtension::Show(double(goal.Target)));
    constexpr bool isAnimated = false;  // no animation, because the row may have shown another goal before
    bar->SetValue(float(std::min(goal.Current, goal.Target)), float(goal.Target), isAnimated);
    UIRewardItem::ReplaceIcons(goal.Rewards, *rewards);
    for (auto* icon : rewards->FindComponentsInChildren<UIRewardItem>()) icon->Motion(canClaim);
    Template::ApplyStyle(bar->progress->Owner(), goal.Current >= goal.Target ? "bar-full" : "bar-filling");
    ready->SetActive(canClaim);
    btnClaim->SetActive(canClaim);
    btnNotYet->SetActive(goal.IsAchievement && !goal.IsClaimed && !canClaim);
    btnGo->SetActive(!goal.IsClaimed && !goal.CanClaim() && goal.HasDestination);
    tick->SetActive(goal.IsClaimed);
    done->SetActive(goal.IsClaimed);
}

void UIGoal::OnClickGo() { Owner().FindComponentInParents<GoalList>()->OpenGoalDestination(id); }
void UIGoal::OnClickClaim() {
    if (canClaim) Owner().FindComponentInParents<GoalList>()->ClaimGoalReward(id);
    else if (!tick->IsSelfActive()) ShowToast("You need to complete the quest to get the reward");
}

COMPONENT(UIGoal)
