// The blacksmith fuses a piece of gear with one or two others, its materials, into a piece of the next rarity. The
// first piece of a group passes its level and its ability bonus on to the new piece. FusionMaterials.cpp defines which
// pieces can be materials.
#include "save/player/Fusion.h"

#include "save/MissionManager.h"
#include "save/Search.h"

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
    const auto nextRarity = RarityEquipment(int(firstPiece.Rarity) + 1);  // the enumerators are in rising order
    EquipmentSave& fusedPiece =
        Save::Equipment.CreateEquipment(firstPiece.Index, nextRarity, firstPiece.Level, firstPiece.Super);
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

// Returns the IDs of the pieces. The piece with the highest level comes first. Among pieces of the same level, the
// oldest of the group comes last, and the others are sorted by ID. So the order always determines the same first piece,
// whose ability bonus is kept.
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

int Fusion::GetRequiredMaterialCount(const EquipmentSave& equipment) {
    if (equipment.Rarity == RarityEquipment::Legendary) return 0;
    return equipment.NeedsTwoMaterials() ? 2 : 1;
}

Fusion::FusionCandidates::FusionCandidates() {
    for (auto& [id, piece] : Save::Equipment.Pieces()) {
        if (!piece.FindTableRow()) continue;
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
    const int materialCount = isCountedItself ? countedPieces - 1 : countedPieces;
    return materialCount >= requiredCount;
}

EquipmentSave& Fusion::FuseEquipment(const std::vector<int>& equipmentIds) {
    EquipmentSave& fusedPiece = ReplaceByFusedPiece(equipmentIds);
    FinishFusions(/*fusedPieceCount=*/1, fusedPiece.Id);
    return fusedPiece;
}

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

std::vector<EquipmentSave> Fusion::FuseAllEquipment() {
    std::vector<EquipmentSave> fusedPieces;
    for (const FusionGroup& group : FindFusionGroups()) fusedPieces.push_back(ReplaceByFusedPiece(group));
    if (!fusedPieces.empty()) FinishFusions(int(fusedPieces.size()), fusedPieces.back().Id);
    return fusedPieces;
}
