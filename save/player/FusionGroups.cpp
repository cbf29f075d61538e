// Finds everything that the blacksmith can fuse at once. Each group consists of identical pieces, and becomes one piece
// of the next rarity.
#include "save/player/Fusion.h"

namespace {
// Returns the IDs of the pieces. Only the first place matters, because the new piece inherits from the first one. This
// is the piece with the highest level. At equal levels, the oldest piece of the group comes last.
Fusion::FusionGroup SortByLevel(std::vector<const EquipmentSave*> pieces) {
    const int oldestId = std::ranges::min(pieces, {}, &EquipmentSave::Id)->Id;
    std::ranges::sort(pieces, {}, [oldestId](const EquipmentSave* piece) {
        return std::tuple(-piece->Level, piece->Id == oldestId, piece->Id);
    });
    Fusion::FusionGroup equipmentIds;
    for (const EquipmentSave* piece : pieces) equipmentIds.push_back(piece->Id);
    return equipmentIds;
}

// Whether the game can choose the materials for this piece. Up to the rarity Rare, they are always copies of the same
// item. Higher rarities often accept different items, so the player has to choose them.
bool CanFuseAutomatically(const EquipmentSave& piece) {
    return !piece.Equiped && piece.FindTableRow() && piece.Rarity <= RarityEquipment::Rare;
}
}  // namespace

std::vector<Fusion::FusionGroup> Fusion::FindFusionGroups() {
    std::vector<FusionGroup> completeGroups;
    std::map<std::pair<int, RarityEquipment>, std::vector<const EquipmentSave*>> incompleteGroups;
    for (auto& [id, piece] : Save::Equipment.Pieces()) {
        if (!CanFuseAutomatically(piece)) continue;
        std::vector<const EquipmentSave*>& identicalPieces = incompleteGroups[{piece.Index, piece.Rarity}];
        identicalPieces.push_back(&piece);
        const int piecesPerFusion = 1 + GetRequiredMaterialCount(piece);
        if (int(identicalPieces.size()) == piecesPerFusion) {
            completeGroups.push_back(SortByLevel(identicalPieces));
            identicalPieces.clear();
        }
    }
    return completeGroups;
}
