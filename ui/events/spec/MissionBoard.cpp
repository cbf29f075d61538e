#include "ui/events/spec/MissionBoard.h"

#include "panels/rewards/Rewards.h"

std::vector<EventMission> MissionBoard::Sorted() const {
    std::vector<EventMission> rows = Rows();
    auto rank = [this](const EventMission& row) {
        double ahead = IsTiered ? double(row.Value) / double(row.Target) : double(row.CanClaim());
        return std::pair(row.IsDone, -ahead);
    };
    std::ranges::stable_sort(rows, {}, rank);
    return rows;
}

bool MissionBoard::HasReward() const { return std::ranges::any_of(Rows(), &EventMission::CanClaim); }

void MissionBoard::Claim(int id) const {
    std::vector<EventMission> rows = Rows();
    auto row = std::ranges::find(rows, id, &EventMission::Id);
    if (row == rows.end() || !row->CanClaim()) return;
    Mark(id);
    Rewards::Give({row->Reward}, Source);
    Claimed();
}
