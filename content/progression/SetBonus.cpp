/*
 * Defines the tables of set bonuses and ability bonuses. Several rows can belong to one set, so
 * AddSetBonus collects them in a list under their set.
 */
#include "content/progression/SetBonus.h"

namespace {
void AddSetBonus(Rows<SetEquipmentType, std::vector<SetEquipmentEntity>>& sets, SetEquipmentEntity&& bonus) {
    sets.GetOrAdd(bonus.Type, {}).push_back(std::move(bonus));
}
}  // namespace

namespace Base {
Table<SetEquipmentType, std::vector<SetEquipmentEntity>> SetEquipment{"SetEquipment", AddSetBonus};
Table<int, EquipmentAbilityBonusEntity> EquipmentAbilityBonusTable{
    "EquipmentAbilityBonus", &EquipmentAbilityBonusEntity::IdAbility, DuplicateKeys::AreIgnored};
}  // namespace Base
