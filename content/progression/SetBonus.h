#pragma once
#include "content/progression/Equipment.h"

// The bonus for wearing `Number` pieces of an equipment set.
struct SetEquipmentEntity {
    SetEquipmentType Type = SetEquipmentType::Iron;
    int Number = 0;
    StatData Stat{::Stat::None, 0};  // Stat::None means that the set has a special effect instead
    FIELDS(Type, Number, Stat)
};

// The improvement of an ability that a piece of equipment gives.
struct EquipmentAbilityBonusEntity {
    int IdAbility = 0;
    AbilityUpData Bonus;
    FIELDS(IdAbility, Bonus)
};

namespace Base {
// Keyed by equipment set. Each row contains the bonuses for 2, 4 and 6 pieces.
extern Table<SetEquipmentType, std::vector<SetEquipmentEntity>> SetEquipment;
extern Table<int, EquipmentAbilityBonusEntity> EquipmentAbilityBonusTable;  // keyed by ability
}  // namespace Base
