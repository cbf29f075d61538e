// The strength of the player's hero in a battle. Strength.cpp calculates the values that the hero screen shows. This
// file adds the effects that apply only in battles: those of sets with four worn pieces, and an artifact.
#include "save/Tuning.h"
#include "save/player/Stats.h"
#include "save/player/Strength.h"

using SetEquipmentUtils::GetFourPieceBonus;

namespace {
constexpr float Percent = 100;

float IncreaseByPercent(float value, float percent) { return value * (1 + percent / Percent); }
}  // namespace

// The sets Super and Swat increase the damage and the health twice. The first increase is already part of
// GetHeroStats().
DamageUtils::HeroStats DamageUtils::GetHeroBattleStats(const HeroEntity& hero) {
    using enum SetEquipmentType;
    const GameConfig& tuning = Tuning();
    HeroStats stats = GetHeroStats(hero);
    stats.Dmg = IncreaseByPercent(stats.Dmg, GetFourPieceBonus(Super, tuning.Super4_IncreaseDmg));
    stats.MaxHp = IncreaseByPercent(stats.MaxHp, GetFourPieceBonus(Swat, tuning.Swat4_IncreaseHP));
    stats.DmgCrit = IncreaseByPercent(stats.DmgCrit, GetFourPieceBonus(Iron, tuning.Iron4_IncreaseCritDmg));
    stats.DmgCrit += GetFourPieceBonus(Captain, tuning.Captain4_IncreaseCritDmg) +
                     GetFourPieceBonus(Thor, tuning.Thor4_IncreaseCritDmg);
    stats.RateCrit += GetFourPieceBonus(Wukong, tuning.Wukong4_IncreaseRateCrit) +
                      GetFourPieceBonus(Bat, tuning.Bat4_IncreaseRateCrit);
    stats.DmgNegate += Utils::GetArtifactBuff(ArtifactBuffType::ReduceTakeDamage) * Percent;
    return stats;
}
