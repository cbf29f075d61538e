#pragma once
#include "save/player/Equipments.h"

// Pieces of gear that become one of the next rarity. It costs nothing and never fails.
namespace Fusion {

// How many others that piece takes; 0 for the highest rarity.
int GetMaterialCount(const EquipmentSave& source);

// Who could rise, as the player's gear was when this was made. It has counted once for all questions. Worn pieces
// count, so that he learns of them.
class FusionCandidates {
public:
    FusionCandidates();
    // Enough others could go into it.
    bool CanFuse(const EquipmentSave& source) const;

private:
    std::map<std::pair<int, RarityEquipment>, int> ofRow;
    std::map<std::pair<EquipmentType, RarityEquipment>, int> ofSlot;
};

// The first piece rises, the others are spent. It keeps its level and, if it makes an ability better again, that one;
// all else is rolled anew.
EquipmentSave& Fuse(const std::vector<int>& pieces);

// All groups of three plain pieces that the player would fuse without a second thought. The one with the highest level
// is the first of each.
std::vector<std::vector<int>> FindAllFusions();
// Fuses them all, and answers what has come of it.
std::vector<EquipmentSave> FuseAll();

}  // namespace Fusion
