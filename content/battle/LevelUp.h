#pragma once
#include "content/database/Table.h"

// A hero's level in an arena battle.
struct LevelUpEntity {
    int Id = 0;
    int Exp = 0;               // experience needed for the next level
    std::vector<int> Ability;  // IDs of abilities; the hero gets a random one of them at this level
    FIELDS(Id, Exp, Ability)
};

namespace Base {
extern Table<int, LevelUpEntity> LevelUp;
}
