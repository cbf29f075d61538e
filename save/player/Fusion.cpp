#include "save/player/Fusion.h"

#include "save/MissionManager.h"
#include "save/Search.h"

namespace {
// Copies the ability bonus of the source piece if the new piece also has an ability bonus.
void CopyAbilityBonus(const EquipmentSave& source, EquipmentSave& result) {
    auto isAbility = [](const std::optional<StatData>& bonus) { return bonus && bonus->Type == Stat::Ability; };
    for (int sourceLine = 0; sourceLine < int(source.Bonus.size()); sourceLine++) {
        const std::optional<StatData> bonus = source.GetBonusStat(sourceLine);
        if (!isAbility(bonus)) continue;
        for (int line = 0; line < int(result.Bonus.size()); line++)
            if (isAbility(result.GetBonusStat(line))) result.SetBonusStat(line, *bonus);
        return;
    }
}

EquipmentSave& ReplaceWithResult(const std::vector<int>& pieces) {
    EquipmentSave source = Save::Equipment.Dictionary.at(pieces.front());
    for (int id : pieces) Save::Equipment.Dictionary.erase(id);
    EquipmentSave& result = Save::Equipment.CreateEquipment(source.Index, RarityEquipment(int(source.Rarity) + 1),
                                                            source.Level, source.Super);
    CopyAbilityBonus(source, result);
    return result;
}

// Counts, saves and announces new pieces. Posts a single event for all pieces, because its listeners search the whole
// inventory.
void FinishFusions(int count) {
    MissionManager::ReportEquipmentFused(count);
    Save::MarkRecordsChanged();
    On::OpenEquip.Post(Save::Equipment.GetLastIdInSave() - 1);
}
}  // namespace

int Fusion::GetRequiredMaterialCount(const EquipmentSave& equipment) {
    if (equipment.Rarity == RarityEquipment::Legendary) return 0;
    return equipment.IsEvolve3() ? 2 : 1;
}

Fusion::FusionCandidates::FusionCandidates() {
    for (auto& [id, piece] : Save::Equipment.Dictionary) {
        if (!piece.FindTableRow()) continue;
        countByItem[{piece.Index, piece.Rarity}]++;
        countBySlot[{piece.Type(), piece.Rarity}]++;
    }
}

bool Fusion::FusionCandidates::CanFuse(const EquipmentSave& equipment) const {
    RarityEquipment requiredRarity = equipment.GetRequiredMaterialRarity();
    int candidates = equipment.NeedsIdenticalMaterials()
                         ? GetValueOrDefault(countByItem, {equipment.Index, requiredRarity})
                         : GetValueOrDefault(countBySlot, {equipment.Type(), requiredRarity});
    int others = candidates - (equipment.Rarity == requiredRarity ? 1 : 0);
    return GetRequiredMaterialCount(equipment) > 0 && others >= GetRequiredMaterialCount(equipment);
}

EquipmentSave& Fusion::FuseEquipment(const std::vector<int>& equipmentIds) {
    EquipmentSave& result = ReplaceWithResult(equipmentIds);
    FinishFusions(1);
    return result;
}

std::vector<std::vector<int>> Fusion::FindFusableEquipment() {
    std::vector<std::vector<int>> groups;
    std::map<std::pair<int, RarityEquipment>, std::vector<const EquipmentSave*>> identicalPieces;
    for (auto& [id, piece] : Save::Equipment.Dictionary) {
        if (piece.Equiped || !piece.FindTableRow() || piece.Rarity > RarityEquipment::Rare) continue;
        auto& group = identicalPieces[{piece.Index, piece.Rarity}];
        group.push_back(&piece);
        if (int(group.size()) <= GetRequiredMaterialCount(piece)) continue;
        // Sort by level, highest first. Among pieces with the same level, the oldest comes last.
        std::ranges::rotate(group, group.begin() + 1);
        std::ranges::stable_sort(group, std::greater(), &EquipmentSave::Level);
        groups.emplace_back();
        for (auto* member : group) groups.back().push_back(member->Id);
        group.clear();
    }
    return groups;
}

std::vector<EquipmentSave> Fusion::FuseAllEquipment() {
    std::vector<EquipmentSave> results;
    for (auto& group : FindFusableEquipment()) results.push_back(ReplaceWithResult(group));
    if (!results.empty()) FinishFusions(int(results.size()));
    return results;
}
