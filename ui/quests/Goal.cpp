/*
 * Fills a row with a goal and passes clicks to the nearest GoalList among the parent objects,
 * which does the claiming and the navigation. ShowGoal keeps only the ID and whether the goal can
 * be claimed, so clicks act on the goal shown last. Changes to a goal appear only when ShowGoal
 * runs again.
 */
#include "ui/quests/Goal.h"

#include "engine/device/Language.h"
#include "engine/world/Template.h"
#include "framework/Texts.h"
#include "panels/dialogs/ShowToast.h"

std::string FormatGoalText(const std::string& translationKey, uint64_t target) {
    const std::string singularKey = translationKey + "/1";
    if (target == 1 && Language::HasTranslation(singularKey)) return Tr(singularKey);
    return Tr(translationKey, MathExtension::Show(double(target)));
}

void UIGoal::ShowGoal(const Goal& goal) {
    id = goal.Id;
    // Must be set before ShowBackground and ShowButton, which read it.
    canClaim = goal.CanClaim();
    txtDes->SetText(goal.Text);
    ShowProgress(goal);
    UIRewardItem::ReplaceIcons(goal.Rewards, *rewards);
    for (auto* icon : rewards->FindComponentsInChildren<UIRewardItem>()) icon->SetSwinging(canClaim);
    ShowBackground(goal);
    ShowButton(goal);
}

void UIGoal::ShowBackground(const Goal& goal) {
    ready->SetActive(canClaim);
    done->SetActive(goal.IsClaimed);
    tick->SetActive(goal.IsClaimed);
}

void UIGoal::ShowButton(const Goal& goal) {
    const bool isInProgress = !canClaim && !goal.IsClaimed;
    btnClaim->SetActive(canClaim);
    btnNotYet->SetActive(isInProgress && goal.ShowsDisabledClaimButton);
    btnGo->SetActive(isInProgress && goal.HasDestination);
}

// Current may exceed Target: with 7 of 5, the text keeps the 7, but the bar gets 5 of 5.
void UIGoal::ShowProgress(const Goal& goal) {
    txtProgress->SetText(MathExtension::Show(double(goal.Current)) + "/" + MathExtension::Show(double(goal.Target)));
    const bool isReached = goal.Current >= goal.Target;
    // Skips the animation, because the row may have shown another goal before.
    bar->SetValueImmediately(float(std::min(goal.Current, goal.Target)), float(goal.Target));
    Template::ApplyStyle(bar->progress->Owner(), isReached ? "bar-full" : "bar-filling");
}

void UIGoal::OnClickGo() { Owner().FindComponentInParents<GoalList>()->OpenScreenForGoal(id); }
void UIGoal::OnClickClaim() {
    // A visible tick means that the reward is already claimed, so the click then does nothing.
    if (canClaim) Owner().FindComponentInParents<GoalList>()->ClaimGoalReward(id);
    else if (!tick->IsSelfActive()) ShowToast("You need to complete the quest to get the reward");
}

COMPONENT(UIGoal);
