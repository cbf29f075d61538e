#include "ui/events/pattern/UIMissionHud.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"

COMPONENT(UIMissionHud);

void UIMissionHud::Redraw() {
    const RewardTrack& track = *GetSpec().Track;
    const bool shouldSaveProgress = notesStep;
    if (shouldSaveProgress) track.SaveProgress();
    const int shownPoints = replacementPoints.value_or(*track.CollectedPoints);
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
    const int lastStep = track.GetStepCount() - 1;
    const PassTier side = showsPremium ? PassTier::Premium : PassTier::Free;
    const std::vector<LootData> rewards = track.GetRewards(std::min(step, lastStep), side);
    UIRewardItem::ReplaceIcons({rewards.front()}, *lootContent, RewardLook::NewFrame);
}
