#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

// The piggy bank, which collects diamonds after every battle until the player buys it.
struct PiggyBankEntity {
    int Duration = 0;  // duration in minutes
    int Unlock_Zone = 0;
    int Diamond_Min = 0;
    int Diamond_Max = 0;
    int Diamond_Win = 0;
    int Diamond_Lose = 0;
    std::string Product;
    FIELDS(Duration, Unlock_Zone, Diamond_Min, Diamond_Max, Diamond_Win, Diamond_Lose, Product)
};

// A reward for players who have spent `PurchaseAmount` in total.
struct PurchaseEventEntity {
    int Id = 0;
    std::vector<LootData> Rewards;
    float PurchaseAmount = 0;  // US dollars
    FIELDS(Id, Rewards, PurchaseAmount)
};

namespace Base {
extern ListTable<PiggyBankEntity> PiggyBank;  // has only one row
extern ListTable<PurchaseEventEntity> PurchaseEventTable;
}  // namespace Base
