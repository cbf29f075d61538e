#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

// A step of a pass. All players get the free rewards, and buyers of the pass also get the premium rewards.
struct PassStepEntity {
    std::vector<LootData> Free;
    std::vector<LootData> Premium;
    FIELDS(Free, Premium)
};

// A step of a pass that counts kills or collected pizzas. `Need` is the number of kills or pizzas from the previous
// step to this step.
struct CountedStepEntity : PassStepEntity {
    int Need = 0;
    FIELDS_AFTER(PassStepEntity, Need)
};

using PassTable = ListTable<PassStepEntity>;
using CountedPassTable = ListTable<CountedStepEntity>;

// Returns the index of the last step that `progress` has reached, or -1 if it has reached none.
int FindLastReachedStep(const CountedPassTable& pass, int64_t progress);
