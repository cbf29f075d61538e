#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

// A day of the check-in calendar.
struct DailyEntity {
    int Index = 0;
    std::vector<LootData> Rewards;
    FIELDS(Index, Rewards)
};

// A gift for watching ads. It becomes available when the player has used up the previous gift.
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
