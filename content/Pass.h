#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

// A step of a pass: what everybody gets, and what its buyers get on top.
struct PassStepEntity {
    std::vector<LootData> Free;
    std::vector<LootData> Premium;
    FIELDS(Free, Premium)
};

// A step that says how much more than the one before it asks for.
struct CountedStepEntity : PassStepEntity {
    int Need = 0;
    FIELDS_AFTER(PassStepEntity, Need)
};

using PassTable = ListTable<PassStepEntity>;
using CountedPassTable = ListTable<CountedStepEntity>;

// The last step that the counter has reached, or -1.
int GetReachedStep(const CountedPassTable& pass, int64_t counter);
