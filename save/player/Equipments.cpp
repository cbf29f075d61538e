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
// A change to all pieces that an update of the game brought: done once for each profile on this device.
void ChangeOnce(const char* version, EquipmentsSave& gear, std::map<RarityEquipment, RarityEquipment> changes) {
    if (Preferences::Number(version, 1) != 1) return;
    for (auto& [id, item] : gear.Dictionary)
        if (auto change = changes.find(item.Rarity); change != changes.end()) item.Rarity = change->second;
    Preferences::Set(version, 0);
}
}  // namespace

bool EquipmentSave::IsEvolve3() const {
    return Rarity == Common || Rarity == Uncommon || Rarity == Rare || Rarity == Ancient3;
}

bool EquipmentSave::NeedsTwins() const { return IsEvolve3() || Rarity == Epic2; }
RarityEquipment EquipmentSave::MaterialRarity() const { return std::min(Rarity, Ancient); }

bool EquipmentSave::IsReadyEvolve(const EquipmentSave& source) const {
    if (!Row() || !source.Row()) return false;
    return source.Rarity != Legendary && IsSameType(source.Type()) && Rarity == source.MaterialRarity() &&
           (!source.NeedsTwins() || IsSameIndex(source.Index));
}

int EquipmentSave::MaxLevel() const {
    auto* row = Base::Rarity.Find(Rarity);
    return row ? int(row->Upgrade.size()) : 0;
}

EquipmentSave::Price EquipmentSave::CostOfNext() const {
    if (Level >= MaxLevel()) return {};
    const RarityEntity& row = Base::Rarity[Rarity];
    return {uint64_t(row.Upgrade[Level]), row.Fragment[Level]};
}

EquipmentSave::Price EquipmentSave::Spent() const {
    Price sum;
    for (EquipmentSave lower = *this; lower.Level-- > 0;) {
        Price one = lower.CostOfNext();
        sum.Coins += one.Coins;
        sum.Fragments += one.Fragments;
    }
    return sum;
}

bool EquipmentSave::CanUpgrade() const {
    Price price = CostOfNext();
    return Level < MaxLevel() && Save::User.HasCurrency(CurrencyType::Coin, price.Coins) &&
           AmountOf(Save::User.Fragment, Type()) >= price.Fragments;
}

void EquipmentSave::Upgrade() {
    Level++;
    Calculator();
}

void EquipmentSave::Calculator() {
    float coefficient = Row() ? Row()->Coefficient : 0;
    float strength = Constant::CofLevelEquipment * float(Level + 1) + Constant::CofRatiryEquipment * float(int(Rarity));
    Power = int(std::nearbyint(coefficient * strength));
}

const StatEntity* EquipmentSave::StatOf(int line) const {
    if (!Row() || line >= std::min(int(Bonus.size()), EquipmentEntity::Tiers)) return nullptr;
    auto& tier = Row()->Bonus(line);
    int i = Bonus[line].IndexStat;
    return i >= 0 && i < int(tier.size()) ? &tier[i] : nullptr;
}

StatData EquipmentSave::MainStat() const {
    if (!Row()) return {};
    StatData main = Row()->Main;
    auto* rarity = Base::Rarity.Find(Rarity);
    main.Bonus(rarity ? rarity->Bonus : 0);
    main.Calculator(Level, Constant::CofLevelStat);
    return main;
}

std::optional<StatData> EquipmentSave::BonusStat(int line) const {
    const StatEntity* stat = StatOf(line);
    int value = stat ? Bonus[line].IndexValue : -1;
    if (value < 0 || value >= int(stat->Value.size())) return {};
    return StatData{stat->Type, float(stat->Value[value])};
}

void EquipmentSave::Roll(int line, const StatData& wanted) {
    if (!StatOf(line)) return;
    auto& tier = Row()->Bonus(line);
    for (int stat = 0; stat < int(tier.size()); stat++) {
        auto value = std::ranges::find(tier[stat].Value, int(wanted.Value));
        if (tier[stat].Type == wanted.Type && value != tier[stat].Value.end())
            Bonus[line] = {stat, int(value - tier[stat].Value.begin())};
    }
}

void EquipmentSave::Fix() {
    Level = std::min(Level, MaxLevel());
    if (!Row()) return;
    for (int i = 0; i < std::min(int(Bonus.size()), EquipmentEntity::Tiers); i++) {
        Bonus[i].IndexStat = std::min(Bonus[i].IndexStat, int(Row()->Bonus(i).size()) - 1);
        if (auto* stat = StatOf(i)) Bonus[i].IndexValue = std::min(Bonus[i].IndexValue, int(stat->Value.size()) - 1);
    }
}

EquipmentSave& EquipmentsSave::Open(int index, RarityEquipment rarity, int level, bool super) {
    EquipmentSave& added = Make(index, rarity, level, super);
    Save::Changed();
    On::OpenEquip.Post(added.Id);
    return added;
}

EquipmentSave& EquipmentsSave::Make(int index, RarityEquipment rarity, int level, bool super) {
    const EquipmentEntity& row = Base::Equipment[index];
    EquipmentSave item{.Id = lastId, .Index = index, .Level = level, .Rarity = rarity, .Super = super};
    for (int i = 0; i < Base::Rarity[rarity].Amount; i++) {
        int stat = MathExtension::RandomIndex(row.Bonus(i), PaidChance());
        item.Bonus.push_back({stat, MathExtension::RandomIndex(row.Bonus(i).at(stat).Value, PaidChance())});
    }
    item.Fix();
    item.Calculator();
    lastId++;
    EquipmentSave& added = Dictionary[item.Id] = item;

    MissionManager::AddPiece(rarity);
    return added;
}

EquipmentSave* EquipmentsSave::Find(int id) { return FindKey(Dictionary, id); }

void EquipmentsSave::Calculator() {
    for (auto& [id, item] : Dictionary) item.Calculator();
}

void EquipmentsSave::Fix() {
    if (!Dictionary.empty()) lastId = std::max(lastId, Dictionary.rbegin()->first + 1);
    for (auto& [id, item] : Dictionary) item.Fix();
    ChangeOnce("1.5.3", *this, {{Common, Uncommon}});
    ChangeOnce("2.1.0", *this, {{Epic1, Ancient}, {Epic2, Legendary}});
}
