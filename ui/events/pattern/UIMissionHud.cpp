#include "ui/events/pattern/UIMissionHud.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"

COMPONENT(UIMissionHud)

void UIMissionHud::Redraw() {
    const RewardTrack& track = *Spec().Track;
    if (notesStep) track.Note();
    RewardTrack::Standing standing = track.StandAt(told.value_or(track.Total));
    txtMission->SetText(Format("{0} {1}/{2}", Tr("Mission"), standing.Next + 1, track.Steps()));
    txtProgress->SetText(Format("{0}/{1}", standing.Value, standing.Cost));
    pgb->SetValue(standing.Share());
    Set(standing.Next);
}

void UIMissionHud::Tell(int total) {
    told = total;
    Redraw();
}

void UIMissionHud::Set(int step) {
    const RewardTrack& track = *Spec().Track;
    std::vector<LootData> rewards = track.Rewards(std::min(step, track.Steps() - 1), !showsPremium);
    UIRewardItem::ShowAll({rewards.front()}, *lootContent, RewardLook::NewFrame);
}
