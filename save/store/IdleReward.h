#pragma once
#include "content/Loot.h"
#include "engine/base/DateTime.h"
#include "save/player/DailyLimits.h"

// Rewards that accumulate over time after the player has completed the first zone. A limited number of times per day,
// the player can also get a reward worth several hours without waiting.
class IdleRewardCollectionSave : public DailyLimitSave {
public:
    static constexpr int MinMinutes = 10;  // minimum time before the reward can be claimed

    DateTime LastTimeGetIdleReward;
    bool IsUnlockIdleReward = false;
    FIELDS_AFTER(DailyLimitSave, LastTimeGetIdleReward, IsUnlockIdleReward)

    DateTime LastClaimTime() const { return LastTimeGetIdleReward; }
    // Returns the time since the last claim.
    TimeSpan GetTimeSinceLastClaim() const;
    // Returns the number of minutes after which the reward stops growing. Monthly cards raise this limit.
    int GetMaxRewardMinutes() const;
    bool HasReachedMaxReward() const { return GetTimeSinceLastClaim().TotalMinutes() >= GetMaxRewardMinutes(); }
    // Returns the number of minutes that the accumulated reward covers.
    int GetAccumulatedMinutes() const { return CalculateIdleTime().Minutes; }
    // Returns the accumulated reward. The amount depends on the last completed zone. The reward accumulates faster
    // while a monthly card is active.
    std::vector<LootData> GetAccumulatedReward() const;
    // Returns the reward that accumulates in `minutes` with the player's current monthly cards.
    std::vector<LootData> GetRewardForMinutes(int minutes) const;
    // Returns the accumulated reward and starts again from zero. Returns an empty list before `MinMinutes` have passed.
    // The caller grants the reward.
    std::vector<LootData> ClaimReward();

    // Starts the accumulation again from zero.
    void RestartAccumulation();
    void SetLastTimeIdleReward() { RestartAccumulation(); }
    // Starts the accumulation once the first zone is completed.
    void UnlockIfFirstZoneCompleted();
    std::vector<StoredTimeReference> GetTimesToCorrect() override { return {{LastTimeGetIdleReward}}; }
    void BringUpToDate() override;

protected:
    int GetDailyLimit(BuyEnergyType paymentMethod) const override;

private:
    struct IdleTime {
        int Minutes = 0;
        // How many minutes a player without monthly cards needs for the same reward.
        double EquivalentMinutes = 0;
    };
    IdleTime CalculateIdleTime() const;
};

namespace Save {
extern IdleRewardCollectionSave IdleReward;
}
