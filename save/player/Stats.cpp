#include "save/player/Stats.h"

#include "save/Search.h"
#include "save/player/Artifact.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"

namespace {
void AddStat(std::vector<StatData>& stats, Stat type, float value) {
    if (type == Stat::Ability) return;
    auto existing = std::ranges::find(stats, type, &StatData::Type);
    if (existing == stats.end()) stats.push_back({type, value});
    else existing->Value += value;
}
}  // namespace

namespace Utils {

std::vector<StatData> WearEquipment() {
    std::vector<StatData> stats;
    for (auto [slot, id] : Save::Hero.Equipments) {
        auto* item = Save::Equipment.FindEquipment(id);
        if (!item || !item->FindTableRow()) continue;
        StatData main = item->GetMainStat();
        AddStat(stats, main.Type, main.Value);
        for (int i = 0; i < int(item->Bonus.size()); i++)
            if (auto bonus = item->GetBonusStat(i)) AddStat(stats, bonus->Type, bonus->Value);
    }
    return stats;
}

std::map<StarType, StarData> StarStat(int heroId) {
    std::map<StarType, StarData> stats;
    auto* skin = Save::Skin.FindHero(heroId);
    auto* row = Base::Hero.Find(heroId);
    if (!skin || !row) return stats;
    const int starCount = std::min(skin->Star, int(row->Stars.size()));
    for (int i = 0; i < starCount; i++) {
        auto [type, value] = row->Stars[i];
        StarData& stat = stats.try_emplace(type, StarData{type, 0}).first->second;
        stat.Value += value;
    }
    return stats;
}

int EquipmentCompare(const EquipmentSave& equipment) {
    const EquipmentSave* worn = Save::Hero.FindEquippedItem(equipment.Type());
    return equipment.Power - (worn ? worn->Power : 0);
}

int GetIdArtifact(ArtifactBuffType buffType) { return Base::GetArtifact(buffType).Id; }

float GetPercentBuffArtifact(int artifactId, int level) {
    auto* row = Base::Artifact.Find(artifactId);
    return row ? row->GetBonus(level) : 0;
}

float GetArtifactBuff(ArtifactBuffType buffType) {
    int id = GetIdArtifact(buffType);
    return GetPercentBuffArtifact(id, Save::Artifact.GetLevel(id));
}

}  // namespace Utils
