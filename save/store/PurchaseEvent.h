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

// What the player has spent in the store in the current period, and which rewards for it he has taken.
class PurchaseEventSave : public BaseDataSave {
public:
    float MoneyPurchased = 0;  // US dollars
    bool isLooped = false;
    DateTime Time_Start_Loop;  // the end of the period
    std::vector<PurchaseItemSave> PurchaseItemSaves;
    FIELDS(MoneyPurchased, isLooped, Time_Start_Loop, PurchaseItemSaves)

    PurchaseItemSave* GetPurchaseItemSave(int id);
    // Whether so much has been spent as players read prices: 99.99 are 100.
    bool HasSpent(float dollars) const;
    bool IsClaimed(const PurchaseEventEntity& tier) const;
    // He has earned its reward, and not taken it.
    bool CanClaim(const PurchaseEventEntity& tier) const { return !IsClaimed(tier) && HasSpent(tier.PurchaseAmount); }
    void ClaimPurchaseReward(int id);
    // Whether a period that began then would still run.
    static bool IsInCurrentPeriod(DateTime paymentTime);
    // Counts the price of a bought product.
    void SetDataPurchase(const std::string& product);
    // Starts a new period if this one is over.
    void CheckReset();
    std::vector<StoredTime> GetStoredTimes() override;
    void Fix() override;

private:
    void StartLoopTimePurchase();
};

namespace Save {
extern ::PurchaseEventSave PurchaseEventSave;
}
