#include "save/player/Equipments.h"

#include <cmath>

#include "content/progression/Rarity.h"
#include "engine/device/Preferences.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "save/player/User.h"

using enum RarityEquipment;

EquipmentsSave Save::Equipment;

namespace {
// Replaces the rarities of stored pieces after an update. Runs only once for each `version`.
void ReplaceRaritiesOnce(const char* version, EquipmentsSave& gear,
                         std::map<RarityEquipment, RarityEquipment> changes) {
    if (Preferences::GetNumber(version, 1) != 1) return;
    for (auto& [id, item] : gear.Dictionary)
        if (auto change = changes.find(item.Rarity); change != changes.end()) item.Rarity = change->second;
    Preferences::Set(version, 0);
}
}  // namespace

bool EquipmentSave::IsEvolve3() const {
    return Rarity == Common || Rarity == Uncommon || Rarity == Rare || Rarity == Ancient3;
}

bool EquipmentSave::NeedsIdenticalMaterials() const { return IsEvolve3() || Rarity == Epic2; }
RarityEquipment EquipmentSave::GetRequiredMaterialRarity() const { return std::min(Rarity, Ancient); }

bool EquipmentSave::IsReadyEvolve(const EquipmentSave& fusionTarget) const {
    if (!FindTableRow() || !fusionTarget.FindTableRow()) return false;
    return fusionTarget.Rarity != Legendary && IsSameType(fusionTarget.Type()) &&
           Rarity == fusionTarget.GetRequiredMaterialRarity() &&
           (!fusionTarget.NeedsIdenticalMaterials() || IsSameIndex(fusionTarget.Index));
}

int EquipmentSave::MaxLevel() const {
    auto* row = Base::Rarity.Find(Rarity);
    return row ? int(row->Upgrade.size()) : 0;
}

EquipmentSave::Price EquipmentSave::GetUpgradePrice() const {
    if (Level >= MaxLevel()) return {};
    const RarityEntity& row = Base::Rarity[Rarity];
    return {uint64_t(row.Upgrade[Level]), row.Fragment[Level]};
}

EquipmentSave::Price EquipmentSave::GetTotalUpgradeCost() const {
    Price total;
    for (EquipmentSave piece = *this; piece.Level-- > 0;) {
        Price price = piece.GetUpgradePrice();
        total.Coins += price.Coins;
        total.Fragments += price.Fragments;
    }
    return total;
}

bool EquipmentSave::CanUpgrade() const {
    Price price = GetUpgradePrice();
    return Level < MaxLevel() && Save::User.HasCurrency(CurrencyType::Coin, price.Coins) &&
           GetValueOrDefault(Save::User.Fragment, Type()) >= price.Fragments;
}

void EquipmentSave::Upgrade() {
    Level++;
    Calculator();
}

void EquipmentSave::Calculator() {
    float coefficient = FindTableRow() ? FindTableRow()->Coefficient : 0;
    float strength = Constant::CofLevelEquipment * float(Level + 1) + Constant::CofRatiryEquipment * float(int(Rarity));
    Power = int(std::nearbyint(coefficient * strength));
}

const StatEntity* EquipmentSave::FindBonusStatRow(int bonusIndex) const {
    if (!FindTableRow() || bonusIndex >= std::min(int(Bonus.size()), EquipmentEntity::Tiers)) return nullptr;
    auto& tier = FindTableRow()->Bonus(bonusIndex);
    int i = Bonus[bonusIndex].IndexStat;
    return i >= 0 && i < int(tier.size()) ? &tier[i] : nullptr;
}

StatData EquipmentSave::GetMainStat() const {
    if (!FindTableRow()) return {};
    StatData main = FindTableRow()->Main;
    auto* rarity = Base::Rarity.Find(Rarity);
    main.Bonus(rarity ? rarity->Bonus : 0);
    main.Calculator(Level, Constant::CofLevelStat);
    return main;
}

std::optional<StatData> EquipmentSave::GetBonusStat(int bonusIndex) const {
    const StatEntity* stat = FindBonusStatRow(bonusIndex);
    int value = stat ? Bonus[bonusIndex].IndexValue : -1;
    if (value < 0 || value >= int(stat->Value.size())) return {};
    return StatData{stat->Type, float(stat->Value[value])};
}

void EquipmentSave::SetBonusStat(int bonusIndex, const StatData& wanted) {
    if (!FindBonusStatRow(bonusIndex)) return;
    auto& tier = FindTableRow()->Bonus(bonusIndex);
    for (int stat = 0; stat < int(tier.size()); stat++) {
        auto value = std::ranges::find(tier[stat].Value, int(wanted.Value));
        if (tier[stat].Type == wanted.Type && value != tier[stat].Value.end())
            Bonus[bonusIndex] = {stat, int(value - tier[stat].Value.begin())};
    }
}

void EquipmentSave::Fix() {
    Level = std::min(Level, MaxLevel());
    if (!FindTableRow()) return;
    for (int i = 0; i < std::min(int(Bonus.size()), EquipmentEntity::Tiers); i++) {
        Bonus[i].IndexStat = std::min(Bonus[i].IndexStat, int(FindTableRow()->Bonus(i).size()) - 1);
        if (auto* stat = FindBonusStatRow(i))
            Bonus[i].IndexValue = std::min(Bonus[i].IndexValue, int(stat->Value.size()) - 1);
    }
}

EquipmentSave& EquipmentsSave::Open(int tableRowId, RarityEquipment rarity, int level, bool isSuper) {
    EquipmentSave& added = CreateEquipment(tableRowId, rarity, level, isSuper);
    Save::MarkRecordsChanged();
    On::OpenEquip.Post(added.Id);
    return added;
}

EquipmentSave& EquipmentsSave::CreateEquipment(int tableRowId, RarityEquipment rarity, int level, bool isSuper) {
    const EquipmentEntity& row = Base::Equipment[tableRowId];
    EquipmentSave item{.Id = lastId, .Index = tableRowId, .Level = level, .Rarity = rarity, .Super = isSuper};
    for (int i = 0; i < Base::Rarity[rarity].Amount; i++) {
        int stat = MathExtension::RandomIndex(row.Bonus(i), GetPurchaseRandom());
        item.Bonus.push_back({stat, MathExtension::RandomIndex(row.Bonus(i).at(stat).Value, GetPurchaseRandom())});
    }
    item.Fix();
    item.Calculator();
    lastId++;
    EquipmentSave& added = Dictionary[item.Id];
    added = item;
    MissionManager::ReportEquipmentObtained(rarity);
    return added;
}

EquipmentSave* EquipmentsSave::FindEquipment(int equipmentId) { return FindValue(Dictionary, equipmentId); }

void EquipmentsSave::Calculator() {
    for (auto& [id, item] : Dictionary) item.Calculator();
}

void EquipmentsSave::Fix() {
    if (!Dictionary.empty()) lastId = std::max(lastId, Dictionary.rbegin()->first + 1);
    for (auto& [id, item] : Dictionary) item.Fix();
    ReplaceRaritiesOnce("1.5.3", *this, {{Common, Uncommon}});
    ReplaceRaritiesOnce("2.1.0", *this, {{Epic1, Ancient}, {Epic2, Legendary}});
}
