#include "ui/events/spec/MissionBoard.h"

#include "panels/rewards/Rewards.h"

std::vector<EventMission> MissionBoard::GetSortedMissions() const {
    std::vector<EventMission> missions = GetMissions();
    auto getSortKey = [this](const EventMission& mission) {
        const double progress = double(mission.Value) / double(mission.Target);
        const double priority = IsTiered ? progress : double(mission.CanClaim());
        return std::pair(mission.IsFullyClaimed, -priority);
    };
    std::ranges::stable_sort(missions, {}, getSortKey);
    return missions;
}

bool MissionBoard::HasUnclaimedReward() const { return std::ranges::any_of(GetMissions(), &EventMission::CanClaim); }

void MissionBoard::ClaimReward(int missionId) const {
    std::vector<EventMission> missions = GetMissions();
    auto mission = std::ranges::find(missions, missionId, &EventMission::Id);
    if (mission == missions.end() || !mission->CanClaim()) return;
    MarkClaimed(missionId);
    Rewards::GrantAndShow({mission->Reward}, Source);
    OnClaimed();
}
