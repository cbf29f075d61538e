#pragma once
#include "content/Loot.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(SetValueDiamondPiggyBank, 225)
EVENT(ClaimDiamondPiggyBank, 226, const LootData&)  // what was in it
EVENT(ClosePiggyBank, 227)

// Diamonds that gather with every battle until they are bought, or lost at the end of the cycle.
class PiggyBankCollectionSave : public BaseDataSave {
public:
    int CurrentDiamond = 0;
    bool isUnlockPiggyBank = false;
    DateTime Time_Start_Collect;  // the end of the cycle
    FIELDS(CurrentDiamond, isUnlockPiggyBank, Time_Start_Collect)

    // A new cycle.
    void StartLoopTimePiggyBank();
    // Begins the first cycle once four zones are won.
    void UnlockIfDue();
    // What a battle adds; nothing before five zones are won.
    void PlusDiamondWin();
    void PlusDiamondLose();
    // The diamonds for which it is broken.
    LootData GetContent() const;
    // It is broken, since it was paid for, and starts anew. What was in it is the purchase's reward.
    void ClaimDiamond();
    // Battles add no more.
    bool IsFull() const;
    // Of this cycle, as players read it: "06d 23h 59m".
    std::string GetTimeLeft() const;
    // Starts anew if the cycle is over. Who has ordered it before gets what he saw then.
    void CheckReset();
    std::vector<StoredTime> GetStoredTimes() override;
    void Fix() override;

private:
    void PlusDiamond(int value);
};

namespace Save {
extern PiggyBankCollectionSave PiggyBank;
}
