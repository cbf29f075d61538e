#include "save/player/Equipments.h"

#include <cmath>

#include "content/progression/Rarity.h"
#include "engine/Preferences.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "save/Search.h"
#include "save/quests/Rookie.h"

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

bool EquipmentSave::IsNewRarity() const {
    return Rarity == Epic1 || Rarity == Epic2 || Rarity == Ancient1 || Rarity == Ancient2 || Rarity == Ancient3;
}

bool EquipmentSave::IsEvolve3() const {
    return Rarity == Common || Rarity == Uncommon || Rarity == Rare || Rarity == Ancient3;
}

bool EquipmentSave::IsReadyEvolve(const EquipmentSave& source) const {
    RarityEquipment s = source.Rarity;
    if (s == Legendary || !IsSameType(source.Type())) return false;
    bool needsTwin = s == Common || s == Uncommon || s == Rare || s == Epic2 || s == Ancient3;
    if (needsTwin && !IsSameIndex(source.Index)) return false;
    return Rarity == (s == Ancient1 || s == Ancient2 || s == Ancient3 ? Ancient : s);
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
    if (!Row() || line >= std::min(int(Bonus.size()), 3)) return nullptr;
    auto& tier = Row()->Bonus(line);
    int i = Bonus[line].IndexStat;
    return i >= 0 && i < int(tier.size()) ? &tier[i] : nullptr;
}

std::optional<StatSave> EquipmentSave::CopyStatAbility() const {
    for (int i = 0; i < int(Bonus.size()); i++)
        if (auto* stat = StatOf(i); stat && stat->Type == Stat::Ability) return Bonus[i];
    return {};
}

void EquipmentSave::ReplaceStatAbility(const StatSave& stat) {
    for (int i = 0; i < int(Bonus.size()); i++)
        if (auto* old = StatOf(i); old && old->Type == Stat::Ability) Bonus[i] = stat;
}

void EquipmentSave::Fix() {
    for (int i = 0; i < int(Bonus.size()) && Row() && i < 3; i++) {
        Bonus[i].IndexStat = std::min(Bonus[i].IndexStat, int(Row()->Bonus(i).size()) - 1);
        if (auto* stat = StatOf(i)) Bonus[i].IndexValue = std::min(Bonus[i].IndexValue, int(stat->Value.size()) - 1);
    }
}

EquipmentSave& EquipmentsSave::Open(int index, RarityEquipment rarity, int level, bool super) {
    const EquipmentEntity& row = Base::Equipment[index];
    EquipmentSave item{.Id = lastId, .Index = index, .Level = level, .Rarity = rarity, .Super = super};
    for (int i = 0; i < Base::Rarity[rarity].Amount; i++) {
        int stat = MathExtension::RandomIndex(row.Bonus(i), PaidChance());
        item.Bonus.push_back({stat, MathExtension::RandomIndex(row.Bonus(i).at(stat).Value, PaidChance())});
    }
    item.Calculator();
    lastId++;
    EquipmentSave& added = Dictionary[item.Id] = item;

    if (rarity == Rare) Save::Rookie.Tracking(RookieMissionType::HaveRareEquipment, 1);
    if (rarity == Epic) Save::Rookie.Tracking(RookieMissionType::HaveEpicEquipment, 1);
    Save::Rookie.Save();
    Save();
    On::OpenEquip.Post(added.Id);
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
