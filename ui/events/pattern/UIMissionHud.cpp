/*
 * Redraw() converts a number of points into a step of the event's pass, then shows the step's
 * number, progress and first reward. The points are the player's own until ShowProgressForPoints()
 * replaces them, and later redraws keep the replacement.
 */
#include "ui/events/pattern/UIMissionHud.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"

COMPONENT(UIMissionHud);

void UIMissionHud::Redraw() {
    const RewardTrack& track = *GetSpec().Track;
    const bool shouldSaveProgress = notesStep;
    if (shouldSaveProgress) track.SaveProgress();
    const int shownPoints = replacementPoints.value_or(track.GetCollectedPoints());
    ShowProgress(track.GetProgressForPoints(shownPoints));
}

void UIMissionHud::ShowProgress(const RewardTrack::PassProgress& passProgress) {
    const int stepCount = GetSpec().Track->GetStepCount();
    txtMission->SetText(Format("{0} {1}/{2}", Tr("Mission"), passProgress.CurrentStep + 1, stepCount));
    txtProgress->SetText(Format("{0}/{1}", passProgress.Points, passProgress.Cost));
    pgb->SetValue(passProgress.GetFraction());
    ShowRewardOfStep(passProgress.CurrentStep);
}

void UIMissionHud::ShowProgressForPoints(int totalPoints) {
    replacementPoints = totalPoints;
    Redraw();
}

void UIMissionHud::ShowRewardOfStep(int step) {
    const RewardTrack& track = *GetSpec().Track;
    // A step past the end falls back to the last one: with 10 steps, step 10 shows the reward of
    // step 9.
    const int shownStep = std::min(step, track.GetStepCount() - 1);
    auto showFirstReward = [&](PassTier side, Object& content) {
        const std::vector<LootData> rewards = track.GetRewards(shownStep, side);
        UIRewardItem::ReplaceIcons({rewards.front()}, content, RewardLook::NewFrame);
    };
    // Without `showsPremium`, `freeContent` and `premiumMark` are never touched here, so they may
    // stay null.
    if (!showsPremium) {
        showFirstReward(PassTier::Free, *lootContent);
        return;
    }
    showFirstReward(PassTier::Premium, *lootContent);
    showFirstReward(PassTier::Free, *freeContent);
    premiumMark->SetActive(track.IsPremiumLocked());
}
