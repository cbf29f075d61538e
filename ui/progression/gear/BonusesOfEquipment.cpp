// Shows what a piece of equipment gives to the hero, apart from its main stat: an ability, bonus stats, and the bonuses
// of its set.
#include "framework/Constant.h"
#include "save/player/Stats.h"
#include "ui/progression/gear/UIInforEquipment.h"

namespace {
std::vector<StatData> GetBonusStats(const EquipmentSave& piece) {
    std::vector<StatData> stats;
    for (int bonusIndex = 0; bonusIndex < int(piece.Bonus.size()); bonusIndex++)
        if (std::optional<StatData> stat = piece.GetBonusStat(bonusIndex)) stats.push_back(*stat);
    return stats;
}

bool ImprovesAbility(const StatData& bonus) { return bonus.Type == Stat::Ability; }

// Returns the ability that belongs to a piece of equipment. Main weapons have their own ability. All other pieces may
// have a bonus that improves an ability. Returns nullopt if there is neither.
std::optional<StatData> FindAbility(const EquipmentSave& piece) {
    const bool isMainWeapon = piece.Type() == EquipmentType::MainWeapon;
    if (isMainWeapon) return StatData{Stat::Ability, float(Constant::WeaponAbilityMin + piece.Index)};
    for (const StatData& stat : GetBonusStats(piece))
        if (ImprovesAbility(stat)) return stat;
    return std::nullopt;
}
}  // namespace

void EquipmentPanel::ShowAbility() {
    const EquipmentSave& piece = GetEquipment();
    const std::optional<StatData> shownAbility = FindAbility(piece);
    ability->Owner().SetActive(shownAbility.has_value());
    if (shownAbility) ability->Set(*shownAbility, *piece.FindTableRow());
}

// Shows a line for each stat that the piece can have. The lines of stats that need a higher rarity are locked. Bonuses
// for abilities have their own section instead of a line.
void EquipmentPanel::ShowBonusStats() {
    std::vector<StatData> unlockedStats = GetBonusStats(GetEquipment());
    const int abilityBonusCount = int(std::erase_if(unlockedStats, ImprovesAbility));
    const int possibleStatCount = int(bonus.size()) - abilityBonusCount;
    for (int i = 0; i < int(bonus.size()); i++) {
        UIStatItem& line = *bonus[i];
        const bool isUnlocked = i < int(unlockedStats.size());
        line.Owner().SetActive(i < possibleStatCount);
        if (isUnlocked) line.Set(unlockedStats[i]);
        else line.Lock();
    }
}

void EquipmentPanel::ShowEquipmentSet() {
    const EquipmentSave& piece = GetEquipment();
    const bool countsForSet = piece.Rarity >= RarityEquipment::Epic;
    equipment->uiSetEquipment->Owner().SetActive(false);  // the set has its own section
    SetLocked->SetActive(!countsForSet);
    SetInfor->Owner().SetActive(countsForSet);
    if (countsForSet) SetInfor->SetInformationSet(piece.FindTableRow()->SetEquipment);
}
