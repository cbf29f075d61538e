#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

// Something that grows by the minute: "Currency;Coin;2.5".
struct RewardRate {
    LootData Reward;
    float PerMinute = 0;
};
bool FromText(std::string_view text, RewardRate& result);
std::string ToText(const RewardRate& value);

// What a player earns while away, by the last completed zone.
struct IdleRewardEntity {
    int ZoneID = 0;
    int MinTime = 0;
    int MaxTime = 0;         // minutes until it is full
    int QuickClaimTime = 0;  // minutes, as the quick claim says
    std::vector<RewardRate> Rewards;
    int QuickClaimPrice = 0;
    FIELDS(ZoneID, MinTime, MaxTime, QuickClaimTime, Rewards, QuickClaimPrice)

    // What has grown after so many minutes. The first rate that has not yet given 1, or never can, ends the list.
    std::vector<LootData> GetRewardAfter(float minutes) const;
};

// What a player finds who was away for so many hours.
struct OfflineRewardEntity {
    float Time = 0;
    std::vector<LootData> Reward;
    int ZoneUnlock = 0;  // the completed zone from which ZoneItem is added
    std::vector<LootData> ZoneItem;
    FIELDS(Time, Reward, ZoneUnlock, ZoneItem)
};

namespace Base {
extern Table<int, IdleRewardEntity> IdleReward;
extern ListTable<OfflineRewardEntity> OfflineReward;
}  // namespace Base
