#include "ui/events/pattern/UIMissionHud.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"

COMPONENT(UIMissionHud);

void UIMissionHud::Redraw() {
    const RewardTrack& track = *GetSpec().Track;
    const bool shouldSaveProgress = notesStep;
    if (shouldSaveProgress) track.SaveProgress();
    const int shownPoints = fixedTotal.value_or(*track.CollectedPoints);
    const RewardTrack::TrackPosition position = track.GetProgressForPoints(shownPoints);
    txtMission->SetText(Format("{0} {1}/{2}", Tr("Mission"), position.CurrentStep + 1, track.GetStepCount()));
    txtProgress->SetText(Format("{0}/{1}", position.Points, position.Cost));
    pgb->SetValue(position.GetFraction());
    Set(position.CurrentStep);
}

void UIMissionHud::ShowProgressForPoints(int totalPoints) {
    fixedTotal = totalPoints;
    Redraw();
}

void UIMissionHud::Set(int step) {
    const RewardTrack& track = *GetSpec().Track;
    const int lastStep = track.GetStepCount() - 1;
    const PassSide side = showsPremium ? PassSide::Premium : PassSide::Free;
    const std::vector<LootData> rewards = track.GetRewards(std::min(step, lastStep), side);
    UIRewardItem::ReplaceIcons({rewards.front()}, *lootContent, RewardLook::NewFrame);
}
