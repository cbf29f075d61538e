#include "save/player/Strength.h"

#include "content/progression/Pet.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/Stats.h"

namespace {
float Worn(Stat stat) {
    for (auto& s : Utils::WearEquipment())
        if (s.Type == stat) return s.Value;
    return 0;
}

// The hero's own amount, grown by his level and lifted by all that he wears.
float Strength(float base, float perLevel, Stat amount, Stat share) {
    SkinSave* skin = Save::Skin.Find(Save::Hero.Skin);
    float own = base * (1 + float(skin ? skin->Level : 0) * perLevel);
    return (own + Worn(amount)) * DamageUtils::GetBonusStat(share);
}
}  // namespace

float DamageUtils::GetDamageHero() {
    auto& row = Base::Hero[Save::Hero.Skin];
    return Strength(row.Dmg, row.PerDmg, Stat::Dmg, Stat::PerDmg);
}

float DamageUtils::GetMaxHpHero() {
    auto& row = Base::Hero[Save::Hero.Skin];
    return Strength(row.Hp, row.PerHp, Stat::Hp, Stat::PerHp);
}

float DamageUtils::GetBonusStat(Stat stat) {
    bool health = stat == Stat::PerHp;
    PetSave* pet = Save::Pet.Find(Save::Hero.Pet);
    auto stars = Utils::StarStat(Save::Hero.Skin);
    auto star = stars.find(health ? StarType::Hp : StarType::Dmg);
    return 1 + Worn(stat) / 100 + Utils::ArtifactBuff(health ? ArtifactBuffType::Hp : ArtifactBuffType::Damage) +
           PetUtils::GetStatMul(pet ? pet->Id : -1, pet ? pet->Level : 0, stat) +
           SetEquipmentUtils::GetBonusStat(stat) + (star != stars.end() ? star->second.Value : 0);
}

int SetEquipmentUtils::GetAmountTypeAbility(SetEquipmentType set) {
    int count = 0;
    for (auto [slot, id] : Save::Hero.Equipments) {
        EquipmentSave* piece = Save::Equipment.Find(id);
        if (piece && piece->Row() && piece->Row()->SetEquipment == set && piece->Rarity >= RarityEquipment::Epic)
            count++;
    }
    return count;
}

float SetEquipmentUtils::GetBonusStat(Stat stat) {
    float sum = 0;
    if (stat == Stat::PerDmg && GetAmountTypeAbility(SetEquipmentType::Super) >= 4) sum += Tuning().Super4_IncreaseDmg;
    if (stat == Stat::PerHp && GetAmountTypeAbility(SetEquipmentType::Swat) >= 4) sum += Tuning().Swat4_IncreaseHP;
    return sum / 100;
}

float PetUtils::GetStatMul(int pet, int level, Stat stat) {
    auto* row = Base::Pet.Find(pet);
    return row ? (row->BaseStat(stat) + float(level) * row->PerLevelUpStat(stat)) / 100 : 0;
}
