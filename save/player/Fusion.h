#pragma once
#include "save/player/Equipments.h"

// Fusion turns several pieces of gear into one of the next rarity. It is free and always succeeds.
namespace Fusion {

// Returns how many other pieces are needed, or 0 for the highest rarity.
int GetMaterialCount(const EquipmentSave& source);

// Determines which pieces can be fused. Counts the player's gear once, when it is created, so that many pieces can be
// checked quickly. Worn pieces count too, so that the player is notified of them.
class FusionCandidates {
public:
    FusionCandidates();
    // Whether the player has enough other pieces to fuse this one.
    bool CanFuse(const EquipmentSave& source) const;

private:
    std::map<std::pair<int, RarityEquipment>, int> countByItem;
    std::map<std::pair<EquipmentType, RarityEquipment>, int> countBySlot;
};

// Fuses pieces into a new one. It has the level of the first piece and, if possible, its ability bonus. All other bonus
// lines are drawn again.
EquipmentSave& Fuse(const std::vector<int>& pieces);

// Returns all groups of three identical common pieces, which the player hardly needs for anything else. Each group
// starts with the piece of the highest level.
std::vector<std::vector<int>> FindAllFusions();
// Fuses all groups that FindAllFusions() returns. Returns the new pieces.
std::vector<EquipmentSave> FuseAll();

}  // namespace Fusion
