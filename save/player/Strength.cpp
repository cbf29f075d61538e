#include "save/player/Strength.h"

#include "content/progression/Pet.h"
#include "engine/device/Language.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/Stats.h"

namespace {
float GetGearStat(Stat stat) {
    for (auto& s : Utils::WearEquipment())
        if (s.Type == stat) return s.Value;
    return 0;
}

// Returns the hero's damage or health, including level, gear and all percentage bonuses.
float CalculateHeroStat(float base, float perLevel, Stat gearStat, Stat percentStat) {
    SkinSave* skin = Save::Skin.Find(Save::Hero.Skin);
    float own = base * (1 + float(skin ? skin->Level : 0) * perLevel);
    return (own + GetGearStat(gearStat)) * DamageUtils::GetBonusStat(percentStat);
}
}  // namespace

DamageUtils::HeroStats DamageUtils::GetStats(const HeroEntity& hero) {
    using enum ArtifactBuffType;
    auto stars = Utils::StarStat(Save::Hero.Skin);
    bool isBorrowed = hero.Id != Save::Hero.Skin;  // a borrowed hero has only its own damage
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

DamageUtils::HeroStats DamageUtils::GetStatsInBattle(const HeroEntity& hero) {
    using enum SetEquipmentType;
    auto ifFourPieces = [](SetEquipmentType set, float percent) {
        return SetEquipmentUtils::GetAmountTypeAbility(set) >= 4 ? percent : 0;
    };
    const GameConfig& t = Tuning();
    HeroStats stats = GetStats(hero);
    stats.Dmg *= 1 + ifFourPieces(Super, t.Super4_IncreaseDmg) / 100;
    stats.MaxHp *= 1 + ifFourPieces(Swat, t.Swat4_IncreaseHP) / 100;
    stats.DmgCrit *= 1 + ifFourPieces(Iron, t.Iron4_IncreaseCritDmg) / 100;
    stats.DmgCrit += ifFourPieces(Captain, t.Captain4_IncreaseCritDmg) + ifFourPieces(Thor, t.Thor4_IncreaseCritDmg);
    stats.RateCrit += ifFourPieces(Wukong, t.Wukong4_IncreaseRateCrit) + ifFourPieces(Bat, t.Bat4_IncreaseRateCrit);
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
    PetSave* pet = Save::Pet.Find(Save::Hero.Pet);
    auto stars = Utils::StarStat(Save::Hero.Skin);
    auto star = stars.find(isHealth ? StarType::Hp : StarType::Dmg);
    return 1 + GetGearStat(stat) / 100 +
           Utils::GetArtifactBuff(isHealth ? ArtifactBuffType::Hp : ArtifactBuffType::Damage) +
           PetUtils::GetStatMul(pet ? pet->Id : -1, pet ? pet->Level : 0, stat) +
           SetEquipmentUtils::GetBonusStat(stat) + (star != stars.end() ? star->second.Value : 0);
}

int SetEquipmentUtils::GetAmountTypeAbility(SetEquipmentType set) {
    int count = 0;
    for (auto [slot, id] : Save::Hero.Equipments) {
        EquipmentSave* piece = Save::Equipment.Find(id);
        if (piece && piece->FindRow() && piece->FindRow()->SetEquipment == set &&
            piece->Rarity >= RarityEquipment::Epic)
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

std::string SetEquipmentUtils::GetDescriptionSetEquipment(SetEquipmentType set, int pieces) {
    const GameConfig& t = Tuning();
    std::map<std::string, Value::List> numbers = {
        {"Iron_4", {t.Iron4_IncreaseCritDmg}},
        {"Iron_6", {100 + t.Iron6_FireDmgMul}},
        {"Wukong_4", {t.Wukong4_IncreaseRateCrit}},
        {"Wukong_6", {t.Wukong6_IncreaseCritChanceAffect, t.Wukong6_TimeNotGetDmgAffect}},
        {"Super_4", {t.Super4_IncreaseDmg}},
        {"Super_6", {t.Super6_TimeNotMoveAffect}},
        {"Captain_4", {t.Captain4_IncreaseCritDmg}},
        {"Swat_4", {t.Swat4_IncreaseHP}},
        {"Swat_6", {t.Swat6_BoxHitDmgMul, t.Swat6_BoxIncreaseSpeedMul}},
        {"Thor_2", {t.Thor2_IncreaseLightingTarget}},
        {"Thor_4", {t.Thor4_IncreaseCritDmg}},
        {"Thor_6", {t.Thor6_AmountHpLoss, t.Thor6_AmountDmgIncrease}},
        {"Bat_2", {t.Bat2_IncreaseMeteorite}},
        {"Bat_4", {t.Bat4_IncreaseRateCrit}},
        {"Bat_6", {t.Bat6_AmountEnemyDefeat, t.Bat6_AmountHeal}},
    };
    std::string step = Format("{0}_{1}", NameOf(set), pieces);
    return FormatText(Tr("SetEquipment/" + step), numbers[step]);
}

float PetUtils::GetStatMul(int pet, int level, Stat stat) {
    auto* row = Base::Pet.Find(pet);
    return row ? (row->BaseStat(stat) + float(level) * row->PerLevelUpStat(stat)) / 100 : 0;
}
