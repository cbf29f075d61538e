#pragma once
#include "save/player/Equipments.h"

// Pieces of gear that become one of the next rarity. It costs nothing and never fails.
namespace Fusion {

// How many others that piece takes; 0 for the highest rarity.
int MaterialsOf(const EquipmentSave& source);
// Some other piece of the player's could go into it. Worn ones count, so that he learns of them.
bool HasPartners(const EquipmentSave& source);

// The first piece rises, the others are spent. It keeps its level and the ability it makes better; all else is rolled
// anew.
EquipmentSave& Fuse(const std::vector<int>& pieces);

// All groups of three plain pieces that the player would fuse without a second thought. The one with the highest level
// is the first of each.
std::vector<std::vector<int>> PlanAll();

}  // namespace Fusion
