#pragma once
#include "content/Loot.h"
#include "engine/base/DateTime.h"
#include "save/player/DailyLimits.h"

// What grows while time passes, from the first zone on that was won; and how often it can be had at once.
class IdleRewardCollectionSave : public DailyLimitSave {
public:
    static constexpr int MinMinutes = 10;  // minutes before it can be taken

    DateTime LastTimeGetIdleReward;
    bool IsUnlockIdleReward = false;
    FIELDS_AFTER(DailyLimitSave, LastTimeGetIdleReward, IsUnlockIdleReward)

    // How long it has grown.
    TimeSpan GetAge() const;
    // The minutes after which it grows no further; members' grows longer.
    int GetMaxMinutes() const;
    bool IsFull() const { return GetAge().TotalMinutes() >= GetMaxMinutes(); }
    // For how many minutes the player gets something now.
    int GetRewardedMinutes() const { return GetGrowth().Minutes; }
    // What he gets for them, by the zone won last. Members get more, also for what grew before their card ended.
    std::vector<LootData> GetReward() const;
    // What so many minutes bring at once.
    std::vector<LootData> GetRewardFor(int minutes) const;
    // Hands out what has grown, and begins anew. Nothing if it is too early.
    std::vector<LootData> ClaimReward();

    // It grows from now on.
    void SetLastTimeIdleReward();
    // Lets it begin to grow once the first zone is won.
    void UnlockIfDue();
    std::vector<StoredTime> GetStoredTimes() override { return {{LastTimeGetIdleReward}}; }
    void Fix() override;

protected:
    int GetDailyLimit(BuyEnergyType type) const override;

private:
    struct Growth {
        int Minutes = 0;
        double Worth = 0;  // in minutes of somebody who is no member
    };
    Growth GetGrowth() const;
};

namespace Save {
extern IdleRewardCollectionSave IdleReward;
}
