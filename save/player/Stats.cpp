// Adds up the stats and bonuses of worn gear, stars and artifacts.
#include "save/player/Stats.h"

#include "save/Search.h"
#include "save/player/Artifact.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"

namespace {
void AddStat(std::vector<StatData>& stats, Stat type, float value) {
    if (type == Stat::Ability) return;  // `value` is the ID of an ability, which cannot be added
    auto existing = std::ranges::find(stats, type, &StatData::Type);
    if (existing == stats.end()) stats.push_back({type, value});
    else existing->Value += value;
}

void AddStatsOfPiece(std::vector<StatData>& stats, const EquipmentSave& equipment) {
    const StatData mainStat = equipment.GetMainStat();
    AddStat(stats, mainStat.Type, mainStat.Value);
    for (int bonusIndex = 0; bonusIndex < int(equipment.Bonus.size()); bonusIndex++) {
        const std::optional<StatData> bonus = equipment.GetBonusStat(bonusIndex);
        if (bonus) AddStat(stats, bonus->Type, bonus->Value);
    }
}

void AddStarBonus(std::map<StarType, StarData>& totalBonuses, const StarData& starBonus) {
    StarData& totalBonus = totalBonuses[starBonus.Type];
    totalBonus.Type = starBonus.Type;
    totalBonus.Value += starBonus.Value;
}
}  // namespace

namespace Utils {

std::vector<StatData> GetWornEquipmentStats() {
    std::vector<StatData> totalStats;
    for (auto& [slot, equipmentId] : Save::Hero.Equipments) {
        const EquipmentSave* equipment = Save::Equipment.FindEquipment(equipmentId);
        if (equipment && equipment->FindTableRow()) AddStatsOfPiece(totalStats, *equipment);
    }
    return totalStats;
}

std::map<StarType, StarData> GetStarBonuses(int heroId) {
    const SkinSave* ownedHero = Save::Skin.FindHero(heroId);
    const HeroEntity* tableRow = Base::Hero.Find(heroId);
    if (!ownedHero || !tableRow) return {};
    std::map<StarType, StarData> totalBonuses;
    const int starCount = std::min(ownedHero->Star, int(tableRow->Stars.size()));
    for (int i = 0; i < starCount; i++) AddStarBonus(totalBonuses, tableRow->Stars[i]);
    return totalBonuses;
}

int GetPowerGain(const EquipmentSave& candidateToWear) {
    const EquipmentSave* wornEquipment = Save::Hero.FindEquippedItem(candidateToWear.Type());
    const int wornPower = wornEquipment ? wornEquipment->Power : 0;
    return candidateToWear.Power - wornPower;
}

float GetArtifactBuff(ArtifactBuffType buffType) {
    const ArtifactEntity& artifact = Base::GetArtifact(buffType);
    return artifact.GetBonus(Save::Artifact.GetLevel(artifact.Id));
}

}  // namespace Utils
