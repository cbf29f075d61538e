#pragma once
#include "content/Stats.h"
#include "content/battle/Hero.h"
#include "content/progression/Artifact.h"
#include "save/player/Equipments.h"

// What the player's gear, stars and artifacts come to.
namespace Utils {

// The stats of the worn gear, one entry for each stat. Those that lift an ability are not among them.
std::vector<StatData> WearEquipment();
// What the reached stars of a hero give, one entry for each kind.
std::map<StarType, StarData> StarStat(int heroId);
// How much stronger the player would be for wearing that piece.
int EquipmentCompare(const EquipmentSave& piece);

int GetIdArtifact(ArtifactBuffType type);
// The strength of an artifact at a level, as a fraction.
float GetPercentBuffArtifact(int id, int level);
// The strength of the player's own artifact of that kind.
float GetArtifactBuff(ArtifactBuffType type);

}  // namespace Utils
