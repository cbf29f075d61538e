#pragma once
#include "content/progression/Equipment.h"

// What so many worn pieces of a set bring.
struct SetEquipmentEntity {
    SetEquipmentType Type = SetEquipmentType::Iron;
    int Number = 0;
    StatData Stat{::Stat::None, 0};  // None: something that is no stat
    FIELDS(Type, Number, Stat)
};

// How much a bonus line lifts an ability.
struct EquipmentAbilityBonusEntity {
    int IdAbility = 0;
    AbilityUpData Bonus;
    FIELDS(IdAbility, Bonus)
};

namespace Base {
// The bonuses of each set, for 2, 4 and 6 pieces.
extern Table<SetEquipmentType, std::vector<SetEquipmentEntity>> SetEquipment;
extern Table<int, EquipmentAbilityBonusEntity> EquipmentAbilityBonusTable;  // by ability
}  // namespace Base
