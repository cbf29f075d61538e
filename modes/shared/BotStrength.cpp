#include "modes/shared/BotStrength.h"

#include "save/player/Hero.h"
#include "save/player/Stats.h"
#include "save/player/Strength.h"

namespace {
// Returns the factor by which critical hits increase a hero's average damage. The parameters are in percent.
float GetAverageDamageFactor(float criticalRate, float criticalDamage) {
    const float criticalProbability = std::clamp(criticalRate / 100, 0.f, 1.f);
    return 1 + criticalProbability * (criticalDamage / 100 - 1);
}

// Returns the factor by which armor and artifacts reduce the damage that the player takes.
float GetDamageTakenFactor(const DamageUtils::HeroStats& playerStats) {
    constexpr float maxArmorReduction = .5f;
    const float armorReduction = std::clamp(playerStats.DmgNegate / 100, 0.f, maxArmorReduction);
    const float artifactReduction = Utils::GetArtifactBuff(ArtifactBuffType::ReduceTakeDamage);
    return (1 - armorReduction) * (1 - artifactReduction);
}
}  // namespace

BotStats GetBotStatsMatchingPlayer(int heroId) {
    const HeroEntity& botHero = Base::Hero[heroId];
    const DamageUtils::HeroStats playerStats = DamageUtils::GetHeroStats(Base::Hero[Save::Hero.SelectedHero()]);
    const float playerFactor = GetAverageDamageFactor(playerStats.RateCrit, playerStats.DmgCrit);
    const float botFactor = GetAverageDamageFactor(botHero.RateCrit, botHero.DmgCrit);
    return {.Hp = playerStats.MaxHp / GetDamageTakenFactor(playerStats),
            .Damage = playerStats.Dmg * (playerFactor / botFactor)};
}
