#include "ui/events/spec/MissionBoard.h"

#include "panels/rewards/Rewards.h"

std::vector<EventMission> MissionBoard::GetSortedMissions() const {
    std::vector<EventMission> rows = GetMissions();
    auto rank = [this](const EventMission& row) {
        double ahead = IsTiered ? double(row.Value) / double(row.Target) : double(row.CanClaim());
        return std::pair(row.IsDone, -ahead);
    };
    std::ranges::stable_sort(rows, {}, rank);
    return rows;
}

bool MissionBoard::HasReward() const { return std::ranges::any_of(GetMissions(), &EventMission::CanClaim); }

void MissionBoard::Claim(int missionId) const {
    std::vector<EventMission> rows = GetMissions();
    auto row = std::ranges::find(rows, missionId, &EventMission::Id);
    if (row == rows.end() || !row->CanClaim()) return;
    MarkClaimed(missionId);
    Rewards::Grant({row->Reward}, Source);
    OnClaimed();
}
