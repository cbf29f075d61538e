// The stats of a piece of gear. Its main stat grows with level and rarity. Its bonus stats are stored as indices into
// the table of equipment, so they change together with the table.
#include "content/progression/Rarity.h"
#include "framework/Constant.h"
#include "save/player/Equipments.h"

namespace {
int ClampIndex(int index, size_t listSize) { return std::clamp(index, 0, std::max(int(listSize) - 1, 0)); }

// Returns the number of bonus stats that the table can describe.
int CountBonuses(const EquipmentSave& piece) { return std::min(int(piece.Bonus.size()), EquipmentEntity::Tiers); }

// Returns the indices of a stat and its value in the table. Returns nullopt if the table does not contain them.
std::optional<StatSave> FindStat(const std::vector<StatEntity>& possibleStats, const StatData& stat) {
    for (int statIndex = 0; statIndex < int(possibleStats.size()); statIndex++) {
        const std::vector<int>& possibleValues = possibleStats[statIndex].Value;
        const auto value = std::ranges::find(possibleValues, int(stat.Value));
        const bool isFound = possibleStats[statIndex].Type == stat.Type && value != possibleValues.end();
        if (isFound) return StatSave{.IndexStat = statIndex, .IndexValue = int(value - possibleValues.begin())};
    }
    return {};
}
}  // namespace

StatData EquipmentSave::GetMainStat() const {
    const EquipmentEntity* tableRow = FindTableRow();
    if (!tableRow) return {};
    const RarityEntity* rarityRow = Base::Rarity.Find(Rarity);
    StatData mainStat = tableRow->Main;
    mainStat.IncreaseByRatio(rarityRow ? rarityRow->Bonus : 0);
    mainStat.IncreaseByLevel(Level, Constant::CofLevelStat);
    return mainStat;
}

const StatEntity* EquipmentSave::FindBonusStatRow(int bonusIndex) const {
    const EquipmentEntity* tableRow = FindTableRow();
    const bool hasBonus = bonusIndex >= 0 && bonusIndex < CountBonuses(*this);
    if (!tableRow || !hasBonus) return nullptr;
    const std::vector<StatEntity>& possibleStats = tableRow->Bonus(bonusIndex);
    const int statIndex = Bonus[bonusIndex].IndexStat;
    const bool isValidIndex = statIndex >= 0 && statIndex < int(possibleStats.size());
    return isValidIndex ? &possibleStats[statIndex] : nullptr;
}

std::optional<StatData> EquipmentSave::GetBonusStat(int bonusIndex) const {
    const StatEntity* stat = FindBonusStatRow(bonusIndex);
    if (!stat) return {};
    const int valueIndex = Bonus[bonusIndex].IndexValue;
    const bool isValidIndex = valueIndex >= 0 && valueIndex < int(stat->Value.size());
    if (!isValidIndex) return {};
    return StatData{stat->Type, float(stat->Value[valueIndex])};
}

// Keeps the current stat if the table does not allow the new one.
void EquipmentSave::SetBonusStat(int bonusIndex, const StatData& stat) {
    const bool hasBonus = FindBonusStatRow(bonusIndex) != nullptr;
    if (!hasBonus) return;
    const std::optional<StatSave> allowedStat = FindStat(FindTableRow()->Bonus(bonusIndex), stat);
    if (allowedStat) Bonus[bonusIndex] = *allowedStat;
}

// Adapts the level and the bonus stats to the current tables, which may contain fewer levels or values than before.
void EquipmentSave::Fix() {
    Level = std::min(Level, MaxLevel());
    const EquipmentEntity* tableRow = FindTableRow();
    if (!tableRow) return;
    for (int i = 0; i < CountBonuses(*this); i++) {
        const std::vector<StatEntity>& possibleStats = tableRow->Bonus(i);
        if (possibleStats.empty()) continue;
        Bonus[i].IndexStat = ClampIndex(Bonus[i].IndexStat, possibleStats.size());
        Bonus[i].IndexValue = ClampIndex(Bonus[i].IndexValue, possibleStats[Bonus[i].IndexStat].Value.size());
    }
}
