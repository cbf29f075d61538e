#include "save/player/Fusion.h"

#include "save/Search.h"
#include "save/quests/Rookie.h"

namespace {
// Lets the new piece lift the same ability, where its own line can.
void KeepAbility(const EquipmentSave& source, EquipmentSave& result) {
    for (int line = 0; line < int(source.Bonus.size()); line++) {
        auto kept = source.BonusStat(line);
        if (!kept || kept->Type != Stat::Ability) continue;
        for (int i = 0; i < int(result.Bonus.size()); i++)
            if (auto own = result.BonusStat(i); own && own->Type == Stat::Ability) result.Roll(i, *kept);
        return;
    }
}
}  // namespace

int Fusion::MaterialsOf(const EquipmentSave& source) {
    if (source.Rarity == RarityEquipment::Legendary) return 0;
    return source.IsEvolve3() ? 2 : 1;
}

bool Fusion::HasPartners(const EquipmentSave& source) {
    auto partners = std::ranges::count_if(Save::Equipment.Dictionary, [&source](auto& other) {
        return other.first != source.Id && other.second.IsReadyEvolve(source);
    });
    return MaterialsOf(source) > 0 && partners >= MaterialsOf(source);
}

EquipmentSave& Fusion::Fuse(const std::vector<int>& pieces) {
    EquipmentSave source = Save::Equipment.Dictionary.at(pieces.front());
    for (int id : pieces) Save::Equipment.Dictionary.erase(id);
    EquipmentSave& result =
        Save::Equipment.Open(source.Index, RarityEquipment(int(source.Rarity) + 1), source.Level, source.Super);
    KeepAbility(source, result);
    Save::Equipment.Save();
    Save::Rookie.Tracking(RookieMissionType::EvolutionEquipment, 1);
    Save::Rookie.Save();
    return result;
}

std::vector<std::vector<int>> Fusion::PlanAll() {
    std::vector<std::vector<int>> groups;
    std::vector<int> used;
    auto isFree = [&used](const EquipmentSave& piece) { return !piece.Equiped && !Holds(used, piece.Id); };
    for (auto& [id, piece] : Save::Equipment.Dictionary) {
        if (!isFree(piece) || piece.Rarity > RarityEquipment::Rare) continue;
        std::vector<const EquipmentSave*> group;
        for (auto& [other, material] : Save::Equipment.Dictionary)
            if (other != id && isFree(material) && material.IsReadyEvolve(piece) &&
                int(group.size()) < MaterialsOf(piece))
                group.push_back(&material);
        if (int(group.size()) < MaterialsOf(piece)) continue;
        group.push_back(&piece);
        std::ranges::stable_sort(group, std::greater(), &EquipmentSave::Level);
        groups.emplace_back();
        for (auto* member : group) groups.back().push_back(member->Id);
        used.insert(used.end(), groups.back().begin(), groups.back().end());
    }
    return groups;
}
