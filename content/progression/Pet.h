#pragma once
#include "content/Receive.h"
#include "content/Stats.h"
#include "content/database/Table.h"

struct PetEntity {
    int Id = 0;  // also the name of its template and pictures
    float Attack = 0;
    float Range = 0;
    float DelayAttack = 0;  // seconds between attacks
    float DelaySkill = 0;
    float PerDmgSkill = 0;  // damage factor of the pet's skill
    std::optional<ReceiveData> Cost;
    float PerAttack = 0;
    std::vector<StatData> Base;     // bonuses for the pet's hero, in percent
    std::vector<StatData> LevelUp;  // increase of the bonuses at each level
    FIELDS(Id, Attack, Range, DelayAttack, DelaySkill, PerDmgSkill, Cost, PerAttack, Base, LevelUp)

    // Return the pet's bonus for a stat in percent, or 0 if it has none.
    float BaseStat(Stat stat) const;
    float PerLevelUpStat(Stat stat) const;
};

namespace Base {
extern Table<int, PetEntity> Pet;
}
