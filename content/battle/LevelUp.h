#pragma once
#include "content/database/Table.h"

// A level of the arena's free-for-all.
struct LevelUpEntity {
    int Id = 0;
    int Exp = 0;               // to the next one
    std::vector<int> Ability;  // one of these comes with it
    FIELDS(Id, Exp, Ability)
};

namespace Base {
extern Table<int, LevelUpEntity> LevelUp;
}
