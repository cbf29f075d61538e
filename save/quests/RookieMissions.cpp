// The missions of a day of the rookie event, as the player sees them.
#include "save/Search.h"
#include "save/quests/Rookie.h"

using enum RookieMissionType;

std::vector<RookieMissionProgress> RookieSave::GetMissionsOfDay(int day) const {
    std::vector<RookieMissionProgress> missionsOfDay;
    for (const RookieMissionEntity& mission : Base::RookieMission)
        if (mission.IsOfferedOnDay(day)) missionsOfDay.push_back(GetMissionProgress(mission, day));
    return missionsOfDay;
}

RookieMissionProgress RookieSave::GetMissionProgress(const RookieMissionEntity& mission, int day) const {
    RookieMissionProgress progress{.Mission = &mission,
                                   .Value = GetValueOrDefault(Mission, mission.Type),
                                   .Target = mission.Target[day],
                                   .IsReceived = Contains(GetValueOrDefault(Received, mission.Type), day)};
    // Records count zones and levels from 0, but the player sees them from 1.
    if (mission.Type == CompleteZone) {
        progress.Value++;
        progress.Target++;
    }
    if (mission.Type == UpgradeEquipment) {
        const auto target = RookieUpgradeTarget::Unpack(progress.Target);
        progress.Value = GetValueOrDefault(Equipment, target.RequiredLevel);
        progress.Target = target.PieceCount;
        progress.RequiredLevel = int(target.RequiredLevel) + 1;
    }
    return progress;
}

bool RookieSave::HasClaimableMission(int day) const {
    const bool hasDayBegun = day <= Day;
    return IsActive() && hasDayBegun && std::ranges::any_of(GetMissionsOfDay(day), &RookieMissionProgress::CanClaim);
}
