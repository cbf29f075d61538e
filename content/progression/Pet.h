#pragma once
#include "content/Receive.h"
#include "content/Stats.h"
#include "content/database/Table.h"

struct PetEntity {
    int Id = 0;  // also its template and pictures
    float Attack = 0;
    float Range = 0;
    float DelayAttack = 0;  // seconds
    float DelaySkill = 0;
    float PerDmgSkill = 0;  // factor of its skill's damage
    std::optional<ReceiveData> Cost;
    float PerAttack = 0;
    std::vector<StatData> Base;     // what it brings its hero, in percent
    std::vector<StatData> LevelUp;  // what each level adds
    FIELDS(Id, Attack, Range, DelayAttack, DelaySkill, PerDmgSkill, Cost, PerAttack, Base, LevelUp)

    // The percentages of a stat; 0 where the pet has none.
    float BaseStat(Stat stat) const;
    float PerLevelUpStat(Stat stat) const;
};

namespace Base {
extern Table<int, PetEntity> Pet;
}
