#pragma once
#include "content/Mission.h"
#include "content/database/Table.h"
#include "save/Loot.h"
#include "save/Search.h"

// Missions that are reset every day. The record that owns them stores the counts and the claimed missions under its own
// names.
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
    // Grants the rewards of finished missions that were not claimed. Excludes the login mission, because the player
    // finishes it again by opening the game.
    void GrantUnclaimed() const {
        std::vector<LootData> rewards;
        for (auto& mission : Rows) {
            bool isFinished = mission.Type != Kind::Login && GetAmount(Counted, mission.Type) >= mission.Target;
            if (!isFinished || Claimed.at(mission.Id)) continue;
            Claimed[mission.Id] = true;
            rewards.push_back(mission.Rewards.front());
        }
        Utils::GrantUnclaimed(rewards);
    }

private:
    void CountLogin() const { Counted[Kind::Login] = 1; }  // the player has logged in today
};
