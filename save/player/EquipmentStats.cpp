// The stats of a piece of gear. The main stat grows with level and rarity. The bonus stats come from a list of possible
// stats in the table, such as "PerHp;5,10 | PerDmg;5,10,15". The piece stores only which of them it has got: the stat
// with the index 1 and its value with the index 2 mean 15 percent more damage. So its bonuses change with the table.
#include "content/progression/Rarity.h"
#include "framework/Constant.h"
#include "save/player/Equipments.h"

namespace {
// Clear names for the two types whose names differ little from StatData, which is a stat with its current value.
using PossibleStat = StatEntity;  // in the table: a stat that a bonus can have, with all possible values
using StoredBonus = StatSave;     // in the saved game: the indices of a possible stat and of its value

int ClampIndex(int index, size_t listSize) { return std::clamp(index, 0, std::max(int(listSize) - 1, 0)); }

// Returns nullptr if the list has no element with this index.
template <class T>
const T* FindElement(const std::vector<T>& list, int index) {
    const bool isValidIndex = index >= 0 && index < int(list.size());
    return isValidIndex ? &list[index] : nullptr;
}

// Returns the stats that a bonus of this piece can have. Returns an empty list if the piece has no such bonus.
const std::vector<PossibleStat>& GetPossibleStats(const EquipmentSave& piece, int bonusIndex) {
    static const std::vector<PossibleStat> none;
    const EquipmentEntity* tableRow = piece.FindTableRow();
    const int bonusCount = std::min(int(piece.Bonus.size()), EquipmentEntity::Tiers);
    const bool hasBonus = tableRow && bonusIndex >= 0 && bonusIndex < bonusCount;
    return hasBonus ? tableRow->Bonus(bonusIndex) : none;
}

// Returns the indices of a stat and its value. Returns nullopt if the stat or its value is not possible.
std::optional<StoredBonus> FindIndices(const std::vector<PossibleStat>& possibleStats, const StatData& stat) {
    for (int statIndex = 0; statIndex < int(possibleStats.size()); statIndex++) {
        const std::vector<int>& possibleValues = possibleStats[statIndex].Value;
        const auto value = std::ranges::find(possibleValues, int(stat.Value));
        const bool isFound = possibleStats[statIndex].Type == stat.Type && value != possibleValues.end();
        if (isFound) return StoredBonus{.IndexStat = statIndex, .IndexValue = int(value - possibleValues.begin())};
    }
    return std::nullopt;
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

const PossibleStat* EquipmentSave::FindBonusStatRow(int bonusIndex) const {
    const std::vector<PossibleStat>& possibleStats = GetPossibleStats(*this, bonusIndex);
    return possibleStats.empty() ? nullptr : FindElement(possibleStats, Bonus[bonusIndex].IndexStat);
}

std::optional<StatData> EquipmentSave::GetBonusStat(int bonusIndex) const {
    const PossibleStat* stat = FindBonusStatRow(bonusIndex);
    const int* value = stat ? FindElement(stat->Value, Bonus[bonusIndex].IndexValue) : nullptr;
    return value ? std::optional(StatData{stat->Type, float(*value)}) : std::nullopt;
}

// Keeps the previous bonus if the piece cannot have this stat. For example, a fused piece may not be able to have the
// ability of the piece from which it was made.
void EquipmentSave::SetBonusStat(int bonusIndex, const StatData& stat) {
    const std::optional<StoredBonus> newBonus = FindIndices(GetPossibleStats(*this, bonusIndex), stat);
    if (newBonus) Bonus[bonusIndex] = *newBonus;
}

// The new tables may contain fewer levels, stats or values than before.
void EquipmentSave::AdaptToTables() {
    Level = std::min(Level, MaxLevel());
    for (int i = 0; i < int(Bonus.size()); i++) {
        const std::vector<PossibleStat>& possibleStats = GetPossibleStats(*this, i);
        if (possibleStats.empty()) continue;
        Bonus[i].IndexStat = ClampIndex(Bonus[i].IndexStat, possibleStats.size());
        Bonus[i].IndexValue = ClampIndex(Bonus[i].IndexValue, possibleStats[Bonus[i].IndexStat].Value.size());
    }
}
