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

void UIMissionHud::ShowProgress(const RewardTrack::TrackPosition& position) {
    const int stepCount = GetSpec().Track->GetStepCount();
    txtMission->SetText(Format("{0} {1}/{2}", Tr("Mission"), position.CurrentStep + 1, stepCount));
    txtProgress->SetText(Format("{0}/{1}", position.Points, position.Cost));
    pgb->SetValue(position.GetFraction());
    ShowRewardOfStep(position.CurrentStep);
}

void UIMissionHud::ShowProgressForPoints(int totalPoints) {
    replacementPoints = totalPoints;
    Redraw();
}

void UIMissionHud::ShowRewardOfStep(int step) {
    const RewardTrack& track = *GetSpec().Track;
    const int lastStep = track.GetStepCount() - 1;
    const PassSide side = showsPremium ? PassSide::Premium : PassSide::Free;
    const std::vector<LootData> rewards = track.GetRewards(std::min(step, lastStep), side);
    UIRewardItem::ReplaceIcons({rewards.front()}, *lootContent, RewardLook::NewFrame);
}
