#pragma once
#include "content/Loot.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(SetValueDiamondPiggyBank, 225)
EVENT(ClaimDiamondPiggyBank, 226, const LootData&)  // the granted diamonds
EVENT(ClosePiggyBank, 227)

// The piggy bank, which collects diamonds in every battle. The player can buy its content until the end of the cycle.
class PiggyBankCollectionSave : public BaseDataSave {
public:
    int CurrentDiamond = 0;
    bool isUnlockPiggyBank = false;  // code uses IsUnlocked()
    DateTime Time_Start_Collect;     // the end of the cycle, despite its name; code uses CycleEnd() instead
    FIELDS(CurrentDiamond, isUnlockPiggyBank, Time_Start_Collect)

    DateTime CycleEnd() const { return Time_Start_Collect; }
    bool IsUnlocked() const { return isUnlockPiggyBank; }

    // Resets the diamonds to the minimum and starts a new cycle. Also unlocks the piggy bank.
    void StartNewCycle();
    void StartLoopTimePiggyBank() { StartNewCycle(); }
    void UnlockIfEnoughZonesCompleted();
    // Add diamonds after a battle, once the player has completed enough zones.
    void AddDiamondsForVictory();
    void AddDiamondsForDefeat();
    void PlusDiamondWin() { AddDiamondsForVictory(); }
    void PlusDiamondLose() { AddDiamondsForDefeat(); }
    // Returns the diamonds that a purchase would currently grant.
    LootData GetDiamondReward() const;
    // Called when the player has bought the piggy bank. Starts a new cycle. The purchase grants the diamonds.
    void RestartAfterPurchase();
    void ClaimDiamond() { RestartAfterPurchase(); }
    // Whether the piggy bank contains its maximum number of diamonds.
    bool IsFull() const;
    // Return the time left in this cycle. The text looks like "06d 23h 59m".
    TimeSpan GetTimeLeft() const;
    std::string FormatTimeLeft() const;
    // Empties the piggy bank at the end of each cycle, and starts a new cycle. A player with a pending order still
    // receives the number of diamonds that the shop showed when they ordered.
    void RestartIfCycleEnded();
    void CheckReset() { RestartIfCycleEnded(); }
    std::vector<StoredTimeReference> GetTimesToCorrect() override;
    void BringUpToDate() override;

private:
    void AddDiamonds(int count);
    void PlusDiamond(int count) { AddDiamonds(count); }
};

namespace Save {
extern PiggyBankCollectionSave PiggyBank;
}
