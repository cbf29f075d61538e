#pragma once
#include "content/Mission.h"
#include "content/database/Table.h"
#include "save/Loot.h"
#include "save/Search.h"

// Missions that begin anew each day. Each record stores under names of its own what has been counted today, and which
// missions were claimed.
template <NamedEnum Kind>
struct DailyMissions {
    const Table<int, MissionRow<Kind>>& Rows;
    std::map<Kind, int>& Counted;
    std::vector<bool>& Claimed;

    void Fix() const {
        for (Kind kind : GetEnumValues<Kind>()) Counted.try_emplace(kind, 0);
        Claimed.resize(Rows.size());
        CountLogin();
    }
    void Clear() const {
        for (auto& [kind, count] : Counted) count = 0;
        Claimed.assign(Claimed.size(), false);
        CountLogin();
    }
    // Claims for him what he has finished. Logging in is never left: it is finished again as he comes.
    void GrantUnclaimed() const {
        std::vector<LootData> left;
        for (auto& mission : Rows) {
            bool isFinished = mission.Type != Kind::Login && GetAmount(Counted, mission.Type) >= mission.Target;
            if (!isFinished || Claimed.at(mission.Id)) continue;
            Claimed[mission.Id] = true;
            left.push_back(mission.Rewards.front());
        }
        Utils::GrantUnclaimed(left);
    }

private:
    void CountLogin() const { Counted[Kind::Login] = 1; }  // as he is there
};
