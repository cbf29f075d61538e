// The blacksmith fuses several pieces of gear of the same rarity into one piece of the next rarity.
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

// Returns the IDs of the pieces, sorted by level, highest first. The first piece passes its level and its ability bonus
// on to the fused piece.
Fusion::FusionGroup GetIdsSortedByLevel(std::vector<const EquipmentSave*> pieces) {
    // Among pieces of the same level, the player's oldest piece comes last. Changing this order would change which
    // ability bonus the fused piece keeps.
    std::ranges::rotate(pieces, pieces.begin() + 1);
    std::ranges::stable_sort(pieces, std::greater(), &EquipmentSave::Level);
    Fusion::FusionGroup equipmentIds;
    for (const EquipmentSave* piece : pieces) equipmentIds.push_back(piece->Id);
    return equipmentIds;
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
    const RarityEquipment requiredRarity = equipment.GetRequiredMaterialRarity();
    const int candidateCount = equipment.NeedsIdenticalMaterials()
                                   ? GetValueOrDefault(countByItem, {equipment.Index, requiredRarity})
                                   : GetValueOrDefault(countBySlot, {equipment.Type(), requiredRarity});
    const bool isCandidateItself = equipment.Rarity == requiredRarity;
    const int materialCount =
        isCandidateItself ? candidateCount - 1 : candidateCount;  // a piece is no material for itself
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
        const bool isFusable = !piece.Equiped && piece.FindTableRow() && piece.Rarity <= RarityEquipment::Rare;
        if (!isFusable) continue;
        std::vector<const EquipmentSave*>& identicalPieces = incompleteGroups[{piece.Index, piece.Rarity}];
        identicalPieces.push_back(&piece);
        const int piecesPerFusion = 1 + GetRequiredMaterialCount(piece);
        if (int(identicalPieces.size()) == piecesPerFusion) {
            completeGroups.push_back(GetIdsSortedByLevel(identicalPieces));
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
