// The blacksmith fuses a piece of gear with one or two others, its materials, into a piece of the next rarity. The new
// piece inherits the level and the ability bonus of the first piece. FusionMaterials.cpp defines which pieces can be
// materials, and FusionGroups.cpp finds all pieces that can be fused at once.
#include "save/player/Fusion.h"

#include "save/MissionManager.h"

namespace {
// Returns the indices of all bonus stats that are abilities.
std::vector<int> FindAbilityBonuses(const EquipmentSave& piece) {
    std::vector<int> indices;
    for (int i = 0; i < int(piece.Bonus.size()); i++) {
        const std::optional<StatData> bonus = piece.GetBonusStat(i);
        if (bonus && bonus->Type == Stat::Ability) indices.push_back(i);
    }
    return indices;
}

// Copies the first ability bonus of the source piece to each ability bonus of the new piece.
void CopyAbilityBonus(const EquipmentSave& source, EquipmentSave& result) {
    const std::vector<int> sourceBonuses = FindAbilityBonuses(source);
    if (sourceBonuses.empty()) return;
    for (int i : FindAbilityBonuses(result)) result.SetBonusStat(i, *source.GetBonusStat(sourceBonuses.front()));
}

// Removes the pieces and creates one of the next rarity. It has the level of the first piece.
EquipmentSave& ReplaceByFusedPiece(const std::vector<int>& equipmentIds) {
    const EquipmentSave firstPiece = Save::Equipment.Pieces().at(equipmentIds.front());
    for (int equipmentId : equipmentIds) Save::Equipment.Pieces().erase(equipmentId);
    EquipmentSave& fusedPiece = Save::Equipment.CreateEquipment(
        firstPiece.Index, Fusion::GetNextRarity(firstPiece.Rarity), firstPiece.Level, firstPiece.Super);
    CopyAbilityBonus(firstPiece, fusedPiece);
    return fusedPiece;
}

// Counts, saves and announces new pieces. Posts a single event for all pieces, because its listeners search the whole
// inventory.
void FinishFusions(int fusedPieceCount, int latestEquipmentId) {
    MissionManager::ReportEquipmentFused(fusedPieceCount);
    Save::MarkRecordsChanged();
    On::OpenEquip.Post(latestEquipmentId);
}
}  // namespace

// The enumerators are in rising order.
RarityEquipment Fusion::GetNextRarity(RarityEquipment rarity) { return RarityEquipment(int(rarity) + 1); }

EquipmentSave& Fusion::FuseEquipment(const std::vector<int>& equipmentIds) {
    EquipmentSave& fusedPiece = ReplaceByFusedPiece(equipmentIds);
    FinishFusions(/*fusedPieceCount=*/1, fusedPiece.Id);
    return fusedPiece;
}

std::vector<EquipmentSave> Fusion::FuseAllEquipment() {
    std::vector<EquipmentSave> fusedPieces;
    for (const FusionGroup& group : FindFusionGroups()) fusedPieces.push_back(ReplaceByFusedPiece(group));
    if (!fusedPieces.empty()) FinishFusions(int(fusedPieces.size()), fusedPieces.back().Id);
    return fusedPieces;
}
