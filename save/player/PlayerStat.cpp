#include "save/player/PlayerStat.h"

#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "save/player/Stats.h"

namespace {
int CalculateStat(float base, float perLevel, ArtifactBuffType artifact, Stat gearStat) {
    const SkinSave* skin = Save::Skin.FindHero(Save::Hero.Skin);
    float sum = base + float(skin ? skin->Level : 0) * perLevel * base + base * Utils::GetArtifactBuff(artifact);
    for (auto& worn : Utils::WearEquipment())
        if (worn.Type == gearStat) sum += worn.Value;
    return int(sum);
}
}  // namespace

PlayerStat::PlayerStat() {
    const HeroEntity& hero = Base::Hero[Save::Hero.Skin];
    Damage = CalculateStat(hero.Dmg, hero.PerDmg, ArtifactBuffType::Damage, Stat::Dmg);
    Hp = CalculateStat(float(hero.Hp), hero.PerHp, ArtifactBuffType::Hp, Stat::Hp);
}

float PlayerStat::Power() const { return float(Tuning().Tournament_PlayerPowerMul) * float(Damage) + float(Hp); }
