#pragma once
#include "content/store/PiggyBank.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(OnGetPurchaseSuccesfull, 243)
EVENT(ClaimPurchaseReward, 244)

struct PurchaseItemSave {
    int Id = 0;
    bool ISClaimed = false;
    FIELDS(Id, ISClaimed)
};

// Rewards for money spent in the store within a period.
class PurchaseEventSave : public BaseDataSave {
public:
    float MoneyPurchased = 0;  // money spent in the current period, in US dollars
    bool isLooped = false;
    DateTime Time_Start_Loop;  // end of the current period, despite its name
    std::vector<PurchaseItemSave> PurchaseItemSaves;
    FIELDS(MoneyPurchased, isLooped, Time_Start_Loop, PurchaseItemSaves)

    PurchaseItemSave* GetPurchaseItemSave(int tierId);
    // Whether the player has spent this amount in the current period. Rounds to whole dollars, so that 99.99 counts as
    // 100.
    bool HasSpent(float dollars) const;
    bool IsRewardClaimed(const PurchaseEventEntity& tier) const;
    // Whether the player has reached the tier and not yet claimed its reward.
    bool CanClaimReward(const PurchaseEventEntity& tier) const {
        return !IsRewardClaimed(tier) && HasSpent(tier.PurchaseAmount);
    }
    void ClaimPurchaseReward(int tierId);
    // Whether a payment at this time can belong to the current period.
    static bool IsInCurrentPeriod(DateTime paymentTime);
    // Adds the price of a purchased product to the spent money.
    void SetDataPurchase(const std::string& purchasedProductId);
    // Starts a new period if the current one has ended.
    void CheckReset();
    std::vector<StoredTimeReference> GetTimesToCorrect() override;
    void Fix() override;

private:
    void AddSpentMoney(float dollars);
    // Starts a new period if the current one has ended. Also adds missing tiers.
    void StartNewPeriodIfDue();
    // Starts a new period and grants the unclaimed rewards of the previous one.
    void StartLoopTimePurchase();
    void RestartPeriodTimer();
    std::vector<LootData> GetUnclaimedRewards() const;
};

namespace Save {
extern ::PurchaseEventSave PurchaseEventSave;
}
