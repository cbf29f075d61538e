#include "save/player/PlayerStat.h"

#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "save/player/Stats.h"

namespace {
// Returns damage or health. `baseValue` is the value at level 0, and `levelBonus` the increase per level as a fraction.
int CalculateStat(float baseValue, float levelBonus, ArtifactBuffType artifact, Stat gearStat) {
    const SkinSave* hero = Save::Skin.FindHero(Save::Hero.Skin);
    const float level = float(hero ? hero->Level : 0);
    float total = baseValue + level * levelBonus * baseValue + baseValue * Utils::GetArtifactBuff(artifact);
    for (const StatData& stat : Utils::WearEquipment())
        if (stat.Type == gearStat) total += stat.Value;
    return int(total);
}
}  // namespace

PlayerStat::PlayerStat() {
    const HeroEntity& hero = Base::Hero[Save::Hero.Skin];
    Damage = CalculateStat(hero.Dmg, hero.PerDmg, ArtifactBuffType::Damage, Stat::Dmg);
    Hp = CalculateStat(float(hero.Hp), hero.PerHp, ArtifactBuffType::Hp, Stat::Hp);
}

float PlayerStat::Power() const { return float(Tuning().Tournament_PlayerPowerMul) * float(Damage) + float(Hp); }
