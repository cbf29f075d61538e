// Which pieces of gear can be fused. The blacksmith fuses a piece with one or two materials into a piece of the next
// rarity.
#include "save/Search.h"
#include "save/player/Fusion.h"

using enum RarityEquipment;

// A fusion of one of these rarities uses up three pieces, and of the others only two.
// NeedsIdenticalMaterials() builds on this list, so a rarity added here also starts to demand
// copies of the same item.
bool EquipmentSave::NeedsTwoMaterials() const {
    return Rarity == Common || Rarity == Uncommon || Rarity == Rare || Rarity == Ancient3;
}

bool EquipmentSave::NeedsIdenticalMaterials() const { return NeedsTwoMaterials() || Rarity == Epic2; }

// Above Ancient, the materials are rarer-to-find targets' plain Ancient pieces, so a piece of such
// a rarity never counts as material for its own kind.
RarityEquipment EquipmentSave::GetRequiredMaterialRarity() const {
    const bool isRarerThanAncient = Rarity > Ancient;  // the enumerators are in rising order
    return isRarerThanAncient ? Ancient : Rarity;
}

// Does not compare IDs. A Common piece passes this test against itself, so callers must leave out
// the target.
bool EquipmentSave::IsMaterialFor(const EquipmentSave& target) const {
    if (!FindTableRow() || !target.FindTableRow()) return false;
    // Must be checked separately, because GetRequiredMaterialRarity() would return Ancient here.
    const bool hasHighestRarity = target.Rarity == Legendary;
    if (hasHighestRarity || Rarity != target.GetRequiredMaterialRarity()) return false;
    return target.NeedsIdenticalMaterials() ? Index == target.Index : Type() == target.Type();
}

int Fusion::GetRequiredMaterialCount(const EquipmentSave& equipment) {
    if (equipment.Rarity == RarityEquipment::Legendary) return 0;
    return equipment.NeedsTwoMaterials() ? 2 : 1;
}

Fusion::FusionCandidates::FusionCandidates() {
    for (auto& [id, piece] : Save::Equipment.Pieces()) {
        if (!piece.FindTableRow()) continue;
        // Each piece enters both maps, and CanFuse() picks the map that fits the target. The
        // counts are a snapshot and become outdated when the inventory changes.
        countByItem[{piece.Index, piece.Rarity}]++;
        countBySlot[{piece.Type(), piece.Rarity}]++;
    }
}

bool Fusion::FusionCandidates::CanFuse(const EquipmentSave& equipment) const {
    const int requiredCount = GetRequiredMaterialCount(equipment);
    if (requiredCount == 0) return false;
    const RarityEquipment materialRarity = equipment.GetRequiredMaterialRarity();
    const int countedPieces = equipment.NeedsIdenticalMaterials()
                                  ? GetValueOrDefault(countByItem, {equipment.Index, materialRarity})
                                  : GetValueOrDefault(countBySlot, {equipment.Type(), materialRarity});
    const bool isCountedItself = equipment.Rarity == materialRarity;  // but a piece is no material for itself
    // With three identical Common pieces, 3 - 1 = 2 materials remain, which is just enough.
    const int materialCount = isCountedItself ? countedPieces - 1 : countedPieces;
    return materialCount >= requiredCount;
}
