#pragma once
#include "content/store/PiggyBank.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/Record.h"
#include "save/Search.h"

EVENT(OnGetPurchaseSuccesfull, 243)
EVENT(ClaimPurchaseReward, 244)

// A tier of the spending event.
struct PurchaseItemSave {
    int Id = 0;
    bool ISClaimed = false;
    FIELDS(Id, ISClaimed)

    bool IsClaimed() const { return ISClaimed; }
    void MarkAsClaimed() { ISClaimed = true; }
};

// The spending event: rewards for money spent in the store within a period.
class PurchaseEventSave : public BaseDataSave {
public:
    float MoneyPurchased = 0;  // money spent in the current period, in US dollars
    bool isLooped = false;     // whether a period has ever started; not used
    DateTime Time_Start_Loop;  // the end of the period, despite its name; code uses PeriodEnd() instead
    std::vector<PurchaseItemSave> PurchaseItemSaves;
    FIELDS(MoneyPurchased, isLooped, Time_Start_Loop, PurchaseItemSaves)

    DateTime PeriodEnd() const { return Time_Start_Loop; }
    std::vector<PurchaseItemSave>& Tiers() { return PurchaseItemSaves; }
    const std::vector<PurchaseItemSave>& Tiers() const { return PurchaseItemSaves; }

    PurchaseItemSave* FindTier(int tierId) { return FindEntry(Tiers(), tierId); }
    PurchaseItemSave* GetPurchaseItemSave(int tierId) { return FindTier(tierId); }
    // Whether the player has spent at least this amount in the current period.
    bool HasSpent(float dollars) const;
    bool IsRewardClaimed(const PurchaseEventEntity& tier) const;
    // Whether the player has reached the tier and not yet claimed its reward.
    bool CanClaimReward(const PurchaseEventEntity& tier) const {
        return !IsRewardClaimed(tier) && HasSpent(tier.PurchaseAmount);
    }
    // Marks the reward of a tier as claimed. The caller grants the reward.
    void ClaimPurchaseReward(int tierId);
    // Whether a payment is too old to count, because it is older than a whole period.
    static bool IsTooOldToCount(DateTime paymentTime);
    // Adds the price of a purchased product to the spent money.
    void CountPurchase(const std::string& productId);
    void SetDataPurchase(const std::string& productId) { CountPurchase(productId); }
    std::vector<StoredTimeReference> GetTimesToCorrect() override;
    // Starts a new period if the current one has ended.
    void StartNewPeriodIfDue();
    void CheckReset() { StartNewPeriodIfDue(); }
    // Starts a new period if the current one has ended, and adds tiers that are new in the table.
    void BringUpToDate() override;

private:
    // Starts a new period and grants the unclaimed rewards of the previous one.
    void StartNewPeriod();
    void RestartTimeLimit();
    void AddMissingTiers();
    void StartLoopTimePurchase() { StartNewPeriod(); }
    std::vector<LootData> GetUnclaimedRewards() const;
};

namespace Save {
extern ::PurchaseEventSave PurchaseEventSave;
}
