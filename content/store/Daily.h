#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

// A day of the check-in calendar.
struct DailyEntity {
    int Index = 0;
    std::vector<LootData> Rewards;
    FIELDS(Index, Rewards)
};

// A gift for watching ads. Players can claim it up to `Limit` times, and then the next gift becomes available.
struct DailyGiftEntity {
    int Id = 0;
    std::vector<LootData> Rewards;
    int Limit = 0;
    FIELDS(Id, Rewards, Limit)
};

namespace Base {
extern Table<int, DailyEntity> Daily;
extern Table<int, DailyGiftEntity> DailyGift;
}  // namespace Base
