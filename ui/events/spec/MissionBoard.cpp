/*
 * Sorts missions for display and pays out their rewards, working on a fresh copy from
 * GetMissions() each time.
 */
#include "ui/events/spec/MissionBoard.h"

#include "panels/rewards/Rewards.h"

std::vector<EventMission> MissionBoard::GetSortedMissions() const {
    std::vector<EventMission> missions = GetMissions();
    // Claimable missions have a progress of at least 1, so they lead; 8 of 10 (0.8) comes before 3
    // of 5 (0.6).
    if (IsTiered) std::ranges::stable_sort(missions, std::greater(), &EventMission::GetProgress);
    else std::ranges::stable_partition(missions, &EventMission::CanClaim);
    auto hasRewardsLeft = [](const EventMission& mission) { return !mission.IsFullyClaimed; };
    // Has to run last, since fully claimed missions may also have a high progress. Being stable,
    // it keeps the order made above.
    std::ranges::stable_partition(missions, hasRewardsLeft);
    return missions;
}

bool MissionBoard::HasUnclaimedReward() const { return std::ranges::any_of(GetMissions(), &EventMission::CanClaim); }

void MissionBoard::ClaimReward(int missionId) const {
    std::vector<EventMission> missions = GetMissions();
    auto mission = std::ranges::find(missions, missionId, &EventMission::Id);
    if (mission == missions.end() || !mission->CanClaim()) return;
    MarkClaimed(missionId);
    // The copy still holds the reward of the claimed target, even if MarkClaimed() moves the
    // mission on to its next one.
    Rewards::GrantAndShow({mission->Reward}, Source);
    OnClaimed();
}
