// How bots behave in a titan battle. The titan walks around, and all other bots follow and attack the titan.
#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "modes/titan/TitanGameManager.h"
#include "save/Tuning.h"

namespace {
// Whether a bot hits a bot titan that has little health.
bool IsBotHittingWeakTitan(const Hero& victim, const DamageData& damage) {
    const bool isFightOfBots = !victim.IsPlayer && damage.Source.Get() != GetPlayer();
    const bool hasLittleHealth = victim.Hp < victim.MaxHp * Base::TitanConfig().GreedTitanHp / 100;
    return victim.IsTitan && isFightOfBots && hasLittleHealth;
}
}  // namespace

bool TitanGameManager::CanSeeTarget(const Bot& bot) {
    const Hero* titan = GetTitan();
    return titan && Distance(bot.Position(), titan->Position()) <= Tuning().Tournament_VisionBot;
}

// Returns the position that the bot moves to. The titan walks between random start positions, and all other bots follow
// the titan.
Point TitanGameManager::GetAttackPosition(const Bot& bot) {
    const Hero* titan = GetTitan();
    if (!titan) return bot.Position();
    const bool isTitan = titan == &bot;
    if (!isTitan) return bot.GetWalkablePositionAround(titan->Position(), Tuning().TitanMaxRadiusFromBot);
    if (Time::Now() >= roamEndTime) ChooseRoamPosition();
    return bot.GetWalkablePositionAround(roamPosition, Tuning().TitanMaxRadiusFromTitan);
}

void TitanGameManager::ChooseRoamPosition() {
    roamPosition = GetRandomStartPosition();
    roamEndTime = Time::Now() + Tuning().DurationAttack;
}

// Sometimes reduces the damage that bots deal to a bot titan with little health, so that the player has a chance to
// make the final hit.
float TitanGameManager::GetDamageTaken(const Hero& hero, const DamageData& damage) {
    const float fullDamage = FreeForAll::GetDamageTaken(hero, damage);
    const bool isReduced = IsBotHittingWeakTitan(hero, damage) &&
                           MathExtension::RandomInRange(Base::TitanConfig().GreedRarityDecreaseDmg / 100);
    const float reductionFactor = 1 - Base::TitanConfig().GreedDecreaseDmgMul / 100;
    return isReduced ? fullDamage * reductionFactor : fullDamage;
}
