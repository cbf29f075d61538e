#pragma once
#include "content/Mission.h"
#include "content/database/Table.h"
#include "save/Loot.h"
#include "save/Search.h"

// Missions that are reset every day. Their progress is stored in the record that owns them.
template <NamedEnum Kind>
struct DailyMissions {
    const Table<int, MissionRow<Kind>>& Rows;
    std::map<Kind, int>& Progress;
    std::vector<bool>& Claimed;

    void AddMissingMissions() const {
        for (Kind kind : GetEnumValues<Kind>()) Progress.try_emplace(kind, 0);
        Claimed.resize(Rows.size());
        CompleteLoginMission();
    }
    void ResetMissions() const {
        for (auto& [kind, count] : Progress) count = 0;
        Claimed.assign(Claimed.size(), false);
        CompleteLoginMission();
    }
    // Grants the unclaimed rewards of finished missions, except for the login mission.
    void GrantUnclaimedRewards() const {
        std::vector<LootData> rewards;
        for (auto& mission : Rows) {
            bool isFinished =
                mission.Type != Kind::Login && GetValueOrDefault(Progress, mission.Type) >= mission.Target;
            if (!isFinished || Claimed.at(mission.Id)) continue;
            Claimed[mission.Id] = true;
            rewards.push_back(mission.Rewards.front());
        }
        Utils::GrantUnclaimedRewards(rewards);
    }

private:
    // Completes the login mission. The player is already logged in when the missions begin.
    void CompleteLoginMission() const { Progress[Kind::Login] = 1; }
};
