#pragma once
#include "content/Stats.h"
#include "content/battle/Hero.h"
#include "content/progression/Artifact.h"
#include "save/player/Equipments.h"

// Calculates the combined stats of the player's gear, stars and artifacts.
namespace Utils {

// Returns the total stats of the worn gear, without bonuses for abilities.
std::vector<StatData> GetWornEquipmentStats();
inline std::vector<StatData> WearEquipment() { return GetWornEquipmentStats(); }
// Returns the total bonuses of a hero's stars.
std::map<StarType, StarData> GetStarBonuses(int heroId);
inline std::map<StarType, StarData> StarStat(int heroId) { return GetStarBonuses(heroId); }
// Returns how much the player's power would increase by wearing this piece.
int GetPowerGain(const EquipmentSave& candidateToWear);
inline int EquipmentCompare(const EquipmentSave& candidateToWear) { return GetPowerGain(candidateToWear); }

// Returns the ID of the artifact with this type of bonus.
inline int GetIdArtifact(ArtifactBuffType buffType) { return Base::GetArtifact(buffType).Id; }
// Returns the bonus of an artifact at the given level, as a fraction.
inline float GetPercentBuffArtifact(int artifactId, int level) {
    const ArtifactEntity* tableRow = Base::Artifact.Find(artifactId);
    return tableRow ? tableRow->GetBonus(level) : 0;
}
// Returns the bonus of the player's artifact of this type, as a fraction.
float GetArtifactBuff(ArtifactBuffType buffType);

}  // namespace Utils
