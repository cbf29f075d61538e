#include "battle/abilities/EquipmentBonus.h"

#include "content/progression/SetBonus.h"
#include "save/player/Stats.h"

namespace {
// Returns how many bonus stats of an item improve the ability.
int CountImprovingStats(const EquipmentSave& item, int abilityIndex) {
    int count = 0;
    for (int statIndex = 0; statIndex < int(item.Bonus.size()); statIndex++) {
        const std::optional<StatData> stat = item.GetBonusStat(statIndex);
        if (stat && stat->Type == Stat::Ability && int(stat->Value) == abilityIndex) count++;
    }
    return count;
}
}  // namespace

float GetEquipmentBonus(int abilityIndex, AbilityUp attribute) {
    const EquipmentAbilityBonusEntity* improvement = Base::EquipmentAbilityBonusTable.Find(abilityIndex);
    if (!improvement || improvement->Bonus.Type != attribute) return 0;
    int statCount = 0;
    for (const auto& [id, item] : Save::Equipment.Dictionary) {
        const bool canImproveAbilities = item.Equiped && item.Type() != EquipmentType::MainWeapon;
        if (canImproveAbilities) statCount += CountImprovingStats(item, abilityIndex);
    }
    const float bonusPerStat = improvement->Bonus.Value / 100;
    return float(statCount) * bonusPerStat;
}
