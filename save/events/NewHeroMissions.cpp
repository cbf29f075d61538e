// The missions of the new-hero event. Each mission has several targets, and a reward for each target.
#include "save/Search.h"
#include "save/events/NewHero.h"

namespace {
using MissionTarget = NewHeroModeMissionAchievementEntity;
using MissionProgress = NewHeroModeMissionEntitySave;
}  // namespace

int MissionProgress::GetClaimedRewardCount() const { return int(std::ranges::count_if(List, &MissionTarget::Claimed)); }

void MissionProgress::ClaimAchievement() {
    const auto target = std::ranges::find_if(List, [this](const MissionTarget& target) { return CanClaim(target); });
    if (target != List.end()) target->Claimed = true;
}

void NewHeroModeMissionSave::AddProgress(NewHeroModeMissionType missionType, int64_t progressToAdd) {
    MissionProgress* mission = FindValue(Dictionary, missionType);
    if (mission) mission->Progress = std::max<int64_t>(mission->Progress + progressToAdd, 0);
}

std::vector<LootData> NewHeroModeMissionSave::ClaimReachedTargets() {
    std::vector<LootData> rewards;
    for (const NewHeroModeMissionEntity& tableRow : Base::NewHeroModeMission) {
        MissionProgress& mission = Dictionary[tableRow.Type];
        for (size_t i = 0; i < mission.List.size(); i++) {
            if (!mission.CanClaim(mission.List[i])) continue;
            mission.List[i].Claimed = true;
            rewards.push_back(tableRow.Rewards.at(i));
        }
    }
    return rewards;
}

void NewHeroModeMissionSave::AdaptToTable() {
    for (const NewHeroModeMissionEntity& tableRow : Base::NewHeroModeMission) {
        MissionProgress& mission = Dictionary[tableRow.Type];
        mission.Type = tableRow.Type;
        mission.List.resize(tableRow.Targets.size());
        for (size_t i = 0; i < mission.List.size(); i++) mission.List[i].Target = tableRow.Targets[i];
    }
}

void NewHeroModeMissionSave::Reset() {
    for (auto& [type, mission] : Dictionary) {
        mission.Progress = 0;
        for (MissionTarget& target : mission.List) target.Claimed = false;
    }
}
