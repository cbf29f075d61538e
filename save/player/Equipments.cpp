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
RarityEquipment EquipmentSave::GetMaterialRarity() const { return std::min(Rarity, Ancient); }

bool EquipmentSave::IsReadyEvolve(const EquipmentSave& source) const {
    if (!FindRow() || !source.FindRow()) return false;
    return source.Rarity != Legendary && IsSameType(source.Type()) && Rarity == source.GetMaterialRarity() &&
           (!source.NeedsIdenticalMaterials() || IsSameIndex(source.Index));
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

EquipmentSave::Price EquipmentSave::GetTotalSpent() const {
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
           GetAmount(Save::User.Fragment, Type()) >= price.Fragments;
}

void EquipmentSave::Upgrade() {
    Level++;
    Calculator();
}

void EquipmentSave::Calculator() {
    float coefficient = FindRow() ? FindRow()->Coefficient : 0;
    float strength = Constant::CofLevelEquipment * float(Level + 1) + Constant::CofRatiryEquipment * float(int(Rarity));
    Power = int(std::nearbyint(coefficient * strength));
}

const StatEntity* EquipmentSave::FindBonusRow(int line) const {
    if (!FindRow() || line >= std::min(int(Bonus.size()), EquipmentEntity::Tiers)) return nullptr;
    auto& tier = FindRow()->Bonus(line);
    int i = Bonus[line].IndexStat;
    return i >= 0 && i < int(tier.size()) ? &tier[i] : nullptr;
}

StatData EquipmentSave::GetMainStat() const {
    if (!FindRow()) return {};
    StatData main = FindRow()->Main;
    auto* rarity = Base::Rarity.Find(Rarity);
    main.Bonus(rarity ? rarity->Bonus : 0);
    main.Calculator(Level, Constant::CofLevelStat);
    return main;
}

std::optional<StatData> EquipmentSave::GetBonusStat(int line) const {
    const StatEntity* stat = FindBonusRow(line);
    int value = stat ? Bonus[line].IndexValue : -1;
    if (value < 0 || value >= int(stat->Value.size())) return {};
    return StatData{stat->Type, float(stat->Value[value])};
}

void EquipmentSave::SetBonus(int line, const StatData& wanted) {
    if (!FindBonusRow(line)) return;
    auto& tier = FindRow()->Bonus(line);
    for (int stat = 0; stat < int(tier.size()); stat++) {
        auto value = std::ranges::find(tier[stat].Value, int(wanted.Value));
        if (tier[stat].Type == wanted.Type && value != tier[stat].Value.end())
            Bonus[line] = {stat, int(value - tier[stat].Value.begin())};
    }
}

void EquipmentSave::Fix() {
    Level = std::min(Level, MaxLevel());
    if (!FindRow()) return;
    for (int i = 0; i < std::min(int(Bonus.size()), EquipmentEntity::Tiers); i++) {
        Bonus[i].IndexStat = std::min(Bonus[i].IndexStat, int(FindRow()->Bonus(i).size()) - 1);
        if (auto* stat = FindBonusRow(i))
            Bonus[i].IndexValue = std::min(Bonus[i].IndexValue, int(stat->Value.size()) - 1);
    }
}

EquipmentSave& EquipmentsSave::Open(int index, RarityEquipment rarity, int level, bool super) {
    EquipmentSave& added = Create(index, rarity, level, super);
    Save::MarkChanged();
    On::OpenEquip.Post(added.Id);
    return added;
}

EquipmentSave& EquipmentsSave::Create(int index, RarityEquipment rarity, int level, bool super) {
    const EquipmentEntity& row = Base::Equipment[index];
    EquipmentSave item{.Id = lastId, .Index = index, .Level = level, .Rarity = rarity, .Super = super};
    for (int i = 0; i < Base::Rarity[rarity].Amount; i++) {
        int stat = MathExtension::RandomIndex(row.Bonus(i), PaidRandom());
        item.Bonus.push_back({stat, MathExtension::RandomIndex(row.Bonus(i).at(stat).Value, PaidRandom())});
    }
    item.Fix();
    item.Calculator();
    lastId++;
    EquipmentSave& added = Dictionary[item.Id];
    added = item;
    MissionManager::AddNewEquipment(rarity);
    return added;
}

EquipmentSave* EquipmentsSave::Find(int id) { return FindValue(Dictionary, id); }

void EquipmentsSave::Calculator() {
    for (auto& [id, item] : Dictionary) item.Calculator();
}

void EquipmentsSave::Fix() {
    if (!Dictionary.empty()) lastId = std::max(lastId, Dictionary.rbegin()->first + 1);
    for (auto& [id, item] : Dictionary) item.Fix();
    ReplaceRaritiesOnce("1.5.3", *this, {{Common, Uncommon}});
    ReplaceRaritiesOnce("2.1.0", *this, {{Epic1, Ancient}, {Epic2, Legendary}});
}
