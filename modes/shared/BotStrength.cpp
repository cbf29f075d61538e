#include "modes/shared/BotStrength.h"

#include "save/player/Hero.h"
#include "save/player/Stats.h"
#include "save/player/Strength.h"

namespace {
// Returns the factor by which critical hits increase a hero's average damage. Both parameters are in percent.
float GainByCrits(float rate, float damage) { return 1 + std::clamp(rate / 100, 0.f, 1.f) * (damage / 100 - 1); }
}  // namespace

Strength GetBotStrength(int heroId) {
    const HeroEntity& row = Base::Hero[heroId];
    DamageUtils::HeroStats own = DamageUtils::GetStats(Base::Hero[Save::Hero.Skin]);
    float pastArmour = 1 - std::clamp(own.DmgNegate / 100, 0.f, .5f);
    float pastArtifact = 1 - Utils::GetArtifactBuff(ArtifactBuffType::ReduceTakeDamage);
    float crits = GainByCrits(own.RateCrit, own.DmgCrit) / GainByCrits(row.RateCrit, row.DmgCrit);
    return {own.MaxHp / (pastArmour * pastArtifact), own.Dmg * crits};
}
