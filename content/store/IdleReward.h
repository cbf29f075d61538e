#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

// A reward that accumulates every minute. The text format is "Currency;Coin;2.5" (2.5 coins per minute).
struct RewardRate {
    LootData Reward;
    float PerMinute = 0;

    bool CanAccumulate() const { return Reward.AsCurrency() || Reward.AsFragment(); }
};
bool FromText(std::string_view text, RewardRate& result);
std::string ToText(const RewardRate& rate);

// The rewards that players earn while they are away. The rewards depend on the last completed zone.
struct IdleRewardEntity {
    static constexpr int MinutesPerQuickClaim = 240;  // the rewards that the quick-claim panel grants at once

    int ZoneID = 0;
    int MinTime = 0;
    int MaxTime = 0;         // minutes until the rewards stop accumulating
    int QuickClaimTime = 0;  // minutes that the quick-claim panel displays; must be `MinutesPerQuickClaim`
    std::vector<RewardRate> Rewards;
    int QuickClaimPrice = 0;
    FIELDS(ZoneID, MinTime, MaxTime, QuickClaimTime, Rewards, QuickClaimPrice)

    // Returns the rewards that players have earned after `minutes`, in the order of `Rewards`. The list ends before the
    // first reward whose amount is still less than 1. It also ends before equipment, which cannot accumulate.
    std::vector<LootData> GetAccumulatedRewards(float minutes) const;
};

// The reward for players who return after `Time` hours.
struct OfflineRewardEntity {
    float Time = 0;
    std::vector<LootData> Reward;
    int ZoneUnlock = 0;  // zone that players have to complete to get ZoneItem too
    std::vector<LootData> ZoneItem;
    FIELDS(Time, Reward, ZoneUnlock, ZoneItem)
};

namespace Base {
extern Table<int, IdleRewardEntity> IdleReward;
extern ListTable<OfflineRewardEntity> OfflineReward;
}  // namespace Base
