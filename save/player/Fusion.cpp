#include "save/player/Fusion.h"

#include "save/MissionManager.h"
#include "save/Search.h"

namespace {
// Lets the new piece lift the same ability, where its own line can.
void KeepAbility(const EquipmentSave& source, EquipmentSave& result) {
    for (int line = 0; line < int(source.Bonus.size()); line++) {
        auto kept = source.GetBonusStat(line);
        if (!kept || kept->Type != Stat::Ability) continue;
        for (int i = 0; i < int(result.Bonus.size()); i++)
            if (auto own = result.GetBonusStat(i); own && own->Type == Stat::Ability) result.SetBonus(i, *kept);
        return;
    }
}

EquipmentSave& Raise(const std::vector<int>& pieces) {
    EquipmentSave source = Save::Equipment.Dictionary.at(pieces.front());
    for (int id : pieces) Save::Equipment.Dictionary.erase(id);
    EquipmentSave& result =
        Save::Equipment.Create(source.Index, RarityEquipment(int(source.Rarity) + 1), source.Level, source.Super);
    KeepAbility(source, result);
    return result;
}

// Once for all, as many look through the whole bag then.
void Announce(int risen) {
    MissionManager::AddFusions(risen);
    Save::MarkChanged();
    On::OpenEquip.Post(Save::Equipment.GetLastIdInSave() - 1);
}
}  // namespace

int Fusion::GetMaterialCount(const EquipmentSave& source) {
    if (source.Rarity == RarityEquipment::Legendary) return 0;
    return source.IsEvolve3() ? 2 : 1;
}

Fusion::FusionCandidates::FusionCandidates() {
    for (auto& [id, piece] : Save::Equipment.Dictionary) {
        if (!piece.FindRow()) continue;
        ofRow[{piece.Index, piece.Rarity}]++;
        ofSlot[{piece.Type(), piece.Rarity}]++;
    }
}

bool Fusion::FusionCandidates::CanFuse(const EquipmentSave& source) const {
    RarityEquipment wanted = source.GetMaterialRarity();
    int fitting = source.NeedsIdenticalMaterials() ? GetAmount(ofRow, {source.Index, wanted})
                                                   : GetAmount(ofSlot, {source.Type(), wanted});
    int others = fitting - (source.Rarity == wanted ? 1 : 0);
    return GetMaterialCount(source) > 0 && others >= GetMaterialCount(source);
}

EquipmentSave& Fusion::Fuse(const std::vector<int>& pieces) {
    EquipmentSave& result = Raise(pieces);
    Announce(1);
    return result;
}

std::vector<std::vector<int>> Fusion::FindAllFusions() {
    std::vector<std::vector<int>> groups;
    std::map<std::pair<int, RarityEquipment>, std::vector<const EquipmentSave*>> alike;
    for (auto& [id, piece] : Save::Equipment.Dictionary) {
        if (piece.Equiped || !piece.FindRow() || piece.Rarity > RarityEquipment::Rare) continue;
        auto& group = alike[{piece.Index, piece.Rarity}];
        group.push_back(&piece);
        if (int(group.size()) <= GetMaterialCount(piece)) continue;
        // Of the highest, the one that came first rises, but for the very first.
        std::ranges::rotate(group, group.begin() + 1);
        std::ranges::stable_sort(group, std::greater(), &EquipmentSave::Level);
        groups.emplace_back();
        for (auto* member : group) groups.back().push_back(member->Id);
        group.clear();
    }
    return groups;
}

std::vector<EquipmentSave> Fusion::FuseAll() {
    std::vector<EquipmentSave> made;
    for (auto& group : FindAllFusions()) made.push_back(Raise(group));
    if (!made.empty()) Announce(int(made.size()));
    return made;
}
