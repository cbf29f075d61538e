#pragma once
#include "save/player/Equipments.h"

// Fusion turns several pieces of gear into one of the next rarity. It is free and always succeeds.
namespace Fusion {

// Returns the number of other pieces that a fusion needs, or 0 if the piece has the highest rarity.
int GetRequiredMaterialCount(const EquipmentSave& equipment);

// Returns the rarity of the piece that a fusion creates. `rarity` must not be the highest one.
RarityEquipment GetNextRarity(RarityEquipment rarity);

// Determines which pieces can be fused. The constructor counts the player's gear, including worn pieces, so that many
// pieces can be checked quickly.
class FusionCandidates {
public:
    FusionCandidates();
    // Whether the player has enough other pieces to fuse this one.
    bool CanFuse(const EquipmentSave& equipment) const;

private:
    std::map<std::pair<int, RarityEquipment>, int> countByItem;
    std::map<std::pair<EquipmentType, RarityEquipment>, int> countBySlot;
};

// Fuses pieces into a new one with the level of the first piece. Keeps the ability bonus of the first piece if
// possible, and draws all other bonus stats again.
EquipmentSave& FuseEquipment(const std::vector<int>& equipmentIds);

// IDs of pieces that can be fused with each other.
using FusionGroup = std::vector<int>;
// Returns all groups of three identical pieces that can be fused at once. Excludes worn pieces and rarities above Rare.
// Each group starts with the piece of the highest level.
std::vector<FusionGroup> FindFusionGroups();
// Fuses all groups that FindFusionGroups() returns. Returns the new pieces.
std::vector<EquipmentSave> FuseAllEquipment();

}  // namespace Fusion
