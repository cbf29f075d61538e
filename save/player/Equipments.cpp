// The pieces of gear that the player owns. New pieces get random bonus stats.
#include "save/player/Equipments.h"

#include "content/progression/Rarity.h"
#include "engine/device/Preferences.h"
#include "framework/Draws.h"
#include "save/MissionManager.h"
#include "save/Search.h"

using enum RarityEquipment;

EquipmentsSave Save::Equipment;

namespace {
// Replaces the rarities of stored pieces once after an update. `version` is the version that introduced the new
// rarities. A preference with this name is 0 if the replacement is done. Otherwise, it is 1 or missing.
void ReplaceRaritiesOnce(const char* version, EquipmentsSave& inventory,
                         const std::map<RarityEquipment, RarityEquipment>& newRarities) {
    const bool isReplacementPending = Preferences::GetNumber(version, 1) == 1;
    if (!isReplacementPending) return;
    for (auto& [id, equipment] : inventory.Dictionary)
        if (auto* newRarity = FindValue(newRarities, equipment.Rarity)) equipment.Rarity = *newRarity;
    Preferences::Set(version, 0);
}

StatSave DrawBonusStat(const std::vector<StatEntity>& possibleStats) {
    const int statIndex = MathExtension::RandomIndex(possibleStats, GetPurchaseRandomStream());
    const int valueIndex = MathExtension::RandomIndex(possibleStats.at(statIndex).Value, GetPurchaseRandomStream());
    return {.IndexStat = statIndex, .IndexValue = valueIndex};
}

std::vector<StatSave> DrawBonusStats(const EquipmentEntity& tableRow, int bonusCount) {
    std::vector<StatSave> bonuses;
    for (int i = 0; i < bonusCount; i++) bonuses.push_back(DrawBonusStat(tableRow.Bonus(i)));
    return bonuses;
}
}  // namespace

EquipmentSave& EquipmentsSave::Open(int tableRowId, RarityEquipment rarity, int level, bool isSuper) {
    EquipmentSave& newEquipment = CreateEquipment(tableRowId, rarity, level, isSuper);
    Save::MarkRecordsChanged();
    On::OpenEquip.Post(newEquipment.Id);
    return newEquipment;
}

EquipmentSave& EquipmentsSave::CreateEquipment(int tableRowId, RarityEquipment rarity, int level, bool isSuper) {
    const int bonusStatCount = Base::Rarity[rarity].Amount;
    EquipmentSave newEquipment{.Id = lastId, .Index = tableRowId, .Rarity = rarity, .Super = isSuper};
    newEquipment.Level = std::min(level, newEquipment.MaxLevel());
    newEquipment.Bonus = DrawBonusStats(Base::Equipment[tableRowId], bonusStatCount);
    newEquipment.UpdatePower();
    lastId++;
    EquipmentSave& storedEquipment = Dictionary[newEquipment.Id] = newEquipment;
    MissionManager::ReportEquipmentObtained(rarity);
    return storedEquipment;
}

EquipmentSave* EquipmentsSave::FindEquipment(int equipmentId) { return FindValue(Dictionary, equipmentId); }

void EquipmentsSave::UpdatePower() {
    for (auto& [id, equipment] : Dictionary) equipment.UpdatePower();
}

void EquipmentsSave::Fix() {
    if (!Dictionary.empty()) {
        const int highestId = Dictionary.rbegin()->first;
        lastId = std::max(lastId, highestId + 1);
    }
    for (auto& [id, equipment] : Dictionary) equipment.Fix();
    ReplaceRaritiesOnce("1.5.3", *this, {{Common, Uncommon}});
    ReplaceRaritiesOnce("2.1.0", *this, {{Epic1, Ancient}, {Epic2, Legendary}});
}
