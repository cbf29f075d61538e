#pragma once
#include <vector>

#include "content/Loot.h"

// Why a boss hunt has ended.
ENUM(HuntEnd, TimeUp, Fallen, AllBeaten)

// The result of a boss hunt.
struct DailyBossBattleData {
    std::vector<int> ListBossKilled;  // enemy IDs in the order in which the bosses died
    // These members are valid only after the end of the hunt.
    HuntEnd End = HuntEnd::TimeUp;
    int KilledBefore = 0;           // total of all previous hunts
    std::vector<LootData> Rewards;  // already granted

    int BossKilled() const { return int(ListBossKilled.size()); }
};
