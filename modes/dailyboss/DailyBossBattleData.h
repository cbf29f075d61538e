#pragma once
#include <vector>

#include "content/Loot.h"

// The reason for the end of a boss hunt.
ENUM(HuntEnd, TimeUp, Fallen, AllBeaten)

// The result of a boss hunt.
struct DailyBossBattleData {
    std::vector<int> ListBossKilled;  // enemy IDs in the order in which the bosses died
    // These members are valid only after the end of the hunt.
    HuntEnd EndReason = HuntEnd::TimeUp;
    int PreviousKillCount = 0;      // bosses killed in all previous hunts
    std::vector<LootData> Rewards;  // already granted when the hunt ends

    int BossKilled() const { return int(ListBossKilled.size()); }
};
