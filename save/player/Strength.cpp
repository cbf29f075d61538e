#include "save/player/Strength.h"

#include "content/progression/Pet.h"
#include "engine/device/Language.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/Stats.h"

namespace {
constexpr int PiecesForSetBonus = 4;

float GetGearStat(Stat stat) {
    for (const StatData& gearStat : Utils::WearEquipment())
        if (gearStat.Type == stat) return gearStat.Value;
    return 0;
}

// Returns the hero's damage or health, including level, gear and all percentage bonuses.
float CalculateHeroStat(float base, float perLevel, Stat gearStat, Stat percentStat) {
    SkinSave* skin = Save::Skin.FindHero(Save::Hero.Skin);
    int level = skin ? skin->Level : 0;
    float heroValue = base * (1 + float(level) * perLevel);
    return (heroValue + GetGearStat(gearStat)) * DamageUtils::GetBonusStat(percentStat);
}
}  // namespace

DamageUtils::HeroStats DamageUtils::GetHeroStats(const HeroEntity& hero) {
    using enum ArtifactBuffType;
    auto stars = Utils::StarStat(Save::Hero.Skin);
    bool isBorrowed = hero.Id != Save::Hero.Skin;  // a borrowed hero has the base damage from the table
    HeroStats stats{.Dmg = isBorrowed ? hero.Dmg : GetDamageHero(), .MaxHp = GetMaxHpHero()};
    stats.RateCrit = hero.RateCrit + GetGearStat(Stat::RateCrit) + 100 * Utils::GetArtifactBuff(CritChance);
    stats.DmgCrit = hero.DmgCrit * (1 + Utils::GetArtifactBuff(Crit)) + GetGearStat(Stat::DmgCrit);
    float speedBonus = Utils::GetArtifactBuff(Speed) + GetGearStat(Stat::SpeedMove) / 100;
    stats.SpeedMove = hero.SpeedMove * (1 + speedBonus) * (1 + stars[StarType::MoveSpeed].Value);
    stats.RotateSpeed = hero.RotateSpeed * (1 + GetGearStat(Stat::SpeedRotation) / 100);
    stats.DmgNegate = GetGearStat(Stat::DmgNegate) + 100 * stars[StarType::ReduceDmg].Value;
    stats.Luck = GetGearStat(Stat::Luck);
    return stats;
}

DamageUtils::HeroStats DamageUtils::GetHeroBattleStats(const HeroEntity& hero) {
    using enum SetEquipmentType;
    auto getSetBonus = [](SetEquipmentType set, float percent) {
        return SetEquipmentUtils::GetAmountTypeAbility(set) >= PiecesForSetBonus ? percent : 0;
    };
    const GameConfig& tuning = Tuning();
    HeroStats stats = GetHeroStats(hero);
    stats.Dmg *= 1 + getSetBonus(Super, tuning.Super4_IncreaseDmg) / 100;
    stats.MaxHp *= 1 + getSetBonus(Swat, tuning.Swat4_IncreaseHP) / 100;
    stats.DmgCrit *= 1 + getSetBonus(Iron, tuning.Iron4_IncreaseCritDmg) / 100;
    stats.DmgCrit +=
        getSetBonus(Captain, tuning.Captain4_IncreaseCritDmg) + getSetBonus(Thor, tuning.Thor4_IncreaseCritDmg);
    stats.RateCrit +=
        getSetBonus(Wukong, tuning.Wukong4_IncreaseRateCrit) + getSetBonus(Bat, tuning.Bat4_IncreaseRateCrit);
    stats.DmgNegate += 100 * Utils::GetArtifactBuff(ArtifactBuffType::ReduceTakeDamage);
    return stats;
}

float DamageUtils::GetDamageHero() {
    auto& row = Base::Hero[Save::Hero.Skin];
    return CalculateHeroStat(row.Dmg, row.PerDmg, Stat::Dmg, Stat::PerDmg);
}

float DamageUtils::GetMaxHpHero() {
    auto& row = Base::Hero[Save::Hero.Skin];
    return CalculateHeroStat(row.Hp, row.PerHp, Stat::Hp, Stat::PerHp);
}

float DamageUtils::GetBonusStat(Stat stat) {
    bool isHealth = stat == Stat::PerHp;
    PetSave* pet = Save::Pet.FindPet(Save::Hero.Pet);
    auto stars = Utils::StarStat(Save::Hero.Skin);
    auto star = stars.find(isHealth ? StarType::Hp : StarType::Dmg);

    float factor = 1 + GetGearStat(stat) / 100;
    factor += Utils::GetArtifactBuff(isHealth ? ArtifactBuffType::Hp : ArtifactBuffType::Damage);
    if (pet) factor += PetUtils::GetStatMul(pet->Id, pet->Level, stat);
    factor += SetEquipmentUtils::GetBonusStat(stat);
    if (star != stars.end()) factor += star->second.Value;
    return factor;
}

int SetEquipmentUtils::GetAmountTypeAbility(SetEquipmentType set) {
    int count = 0;
    for (auto [slot, id] : Save::Hero.Equipments) {
        const EquipmentSave* piece = Save::Equipment.FindEquipment(id);
        const EquipmentEntity* row = piece ? piece->FindTableRow() : nullptr;
        if (row && row->SetEquipment == set && piece->Rarity >= RarityEquipment::Epic) count++;
    }
    return count;
}

float SetEquipmentUtils::GetBonusStat(Stat stat) {
    float percent = 0;
    if (stat == Stat::PerDmg && GetAmountTypeAbility(SetEquipmentType::Super) >= PiecesForSetBonus)
        percent = Tuning().Super4_IncreaseDmg;
    if (stat == Stat::PerHp && GetAmountTypeAbility(SetEquipmentType::Swat) >= PiecesForSetBonus)
        percent = Tuning().Swat4_IncreaseHP;
    return percent / 100;
}

std::string SetEquipmentUtils::GetDescriptionSetEquipment(SetEquipmentType set, int pieceCount) {
    const GameConfig& tuning = Tuning();
    std::map<std::string, Value::List> numbers = {
        {"Iron_4", {tuning.Iron4_IncreaseCritDmg}},
        {"Iron_6", {100 + tuning.Iron6_FireDmgMul}},
        {"Wukong_4", {tuning.Wukong4_IncreaseRateCrit}},
        {"Wukong_6", {tuning.Wukong6_IncreaseCritChanceAffect, tuning.Wukong6_TimeNotGetDmgAffect}},
        {"Super_4", {tuning.Super4_IncreaseDmg}},
        {"Super_6", {tuning.Super6_TimeNotMoveAffect}},
        {"Captain_4", {tuning.Captain4_IncreaseCritDmg}},
        {"Swat_4", {tuning.Swat4_IncreaseHP}},
        {"Swat_6", {tuning.Swat6_BoxHitDmgMul, tuning.Swat6_BoxIncreaseSpeedMul}},
        {"Thor_2", {tuning.Thor2_IncreaseLightingTarget}},
        {"Thor_4", {tuning.Thor4_IncreaseCritDmg}},
        {"Thor_6", {tuning.Thor6_AmountHpLoss, tuning.Thor6_AmountDmgIncrease}},
        {"Bat_2", {tuning.Bat2_IncreaseMeteorite}},
        {"Bat_4", {tuning.Bat4_IncreaseRateCrit}},
        {"Bat_6", {tuning.Bat6_AmountEnemyDefeat, tuning.Bat6_AmountHeal}},
    };
    std::string term = Format("{0}_{1}", GetEnumName(set), pieceCount);
    return FormatText(Tr("SetEquipment/" + term), numbers[term]);
}

float PetUtils::GetStatMul(int petId, int petLevel, Stat stat) {
    auto* row = Base::Pet.Find(petId);
    return row ? (row->BaseStat(stat) + float(petLevel) * row->PerLevelUpStat(stat)) / 100 : 0;
}
