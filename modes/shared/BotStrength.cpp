#include "modes/shared/BotStrength.h"

#include "save/player/Hero.h"
#include "save/player/Stats.h"
#include "save/player/Strength.h"

namespace {
// Returns the factor by which critical hits increase a hero's average damage. `rate` and `damage` are in percent.
float GetCriticalFactor(float rate, float damage) { return 1 + std::clamp(rate / 100, 0.f, 1.f) * (damage / 100 - 1); }
}  // namespace

BotStats GetBotStatsMatchingPlayer(int heroId) {
    const HeroEntity& botHero = Base::Hero[heroId];
    DamageUtils::HeroStats playerStats = DamageUtils::GetHeroStats(Base::Hero[Save::Hero.Skin]);
    float damageAfterArmor = 1 - std::clamp(playerStats.DmgNegate / 100, 0.f, .5f);
    float damageAfterArtifact = 1 - Utils::GetArtifactBuff(ArtifactBuffType::ReduceTakeDamage);
    float criticalFactor = GetCriticalFactor(playerStats.RateCrit, playerStats.DmgCrit) /
                           GetCriticalFactor(botHero.RateCrit, botHero.DmgCrit);
    return {playerStats.MaxHp / (damageAfterArmor * damageAfterArtifact), playerStats.Dmg * criticalFactor};
}
