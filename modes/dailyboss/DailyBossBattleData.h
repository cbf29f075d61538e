#pragma once
#include <vector>

#include "content/Loot.h"

// What ends a hunt, unless the player leaves it.
ENUM(HuntEnd, TimeUp, Fallen, AllBeaten)

// What has come of a hunt so far.
struct DailyBossBattleData {
    std::vector<int> ListBossKilled;  // their enemy ids, in the order in which they fell
    // From its end on:
    HuntEnd End = HuntEnd::TimeUp;
    int KilledBefore = 0;           // in all hunts before this one
    std::vector<LootData> Rewards;  // which the player has already

    int BossKilled() const { return int(ListBossKilled.size()); }
};
