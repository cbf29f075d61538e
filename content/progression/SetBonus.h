#pragma once
#include "content/progression/Equipment.h"

// The bonus for wearing `Number` pieces of a set.
struct SetEquipmentEntity {
    SetEquipmentType Type = SetEquipmentType::Iron;
    int Number = 0;
    StatData Stat{::Stat::None, 0};  // None = a special effect instead of a stat
    FIELDS(Type, Number, Stat)
};

// The improvement of an ability by a piece of equipment.
struct EquipmentAbilityBonusEntity {
    int IdAbility = 0;
    AbilityUpData Bonus;
    FIELDS(IdAbility, Bonus)
};

namespace Base {
// By set: the bonuses for 2, 4 and 6 pieces.
extern Table<SetEquipmentType, std::vector<SetEquipmentEntity>> SetEquipment;
extern Table<int, EquipmentAbilityBonusEntity> EquipmentAbilityBonusTable;  // by ability
}  // namespace Base
