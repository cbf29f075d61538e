/*
 * Answers some of the enemies' deaths with an explosion at the place of death. One random roll is
 * compared with several rates from the tuning: it decides whether there is an explosion and which
 * effects it may have. An effect also needs its evolution, which is checked when the strike is
 * built.
 */
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/enemies/EnemyDieData.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
// Makes killed enemies explode with a certain probability.
class AbilityDead : public AbstractAbility {
public:
    const Template* effDead = nullptr;  // the explosion
    FIELDS(effDead)

private:
    enum Branch { Slowing, Burning, Larger };  // improvements that the player can choose

    void OnWake() override { Listen(On::KillEnemy, &AbilityDead::OnKill); }
    void OnKill(const EnemyDieData& death) {
        constexpr int houndId = 3;
        const bool explodesAnyway = death.Id == houndId;     // hounds explode even without this ability
        const float roll = MathExtension::Random(0.f, 1.f);  // decides about the explosion and all its effects
        const bool triggersExplosion = Attributes.Dmg > 0 && !explodesAnyway && roll <= Tuning().RateDead;
        // The rates share one roll, so the effects are not independent. With rates of 0.3 for the
        // explosion, 0.1 for slowing and 0.2 for burning, a roll of 0.15 explodes and can burn but
        // not slow, and 0.05 allows both.
        const bool canSlow = roll <= Tuning().RateIceSlowDeadElvolve;
        const bool canBurn = roll <= Tuning().RateBurnDeadElvolve;
        if (triggersExplosion) SpawnExplosion(death.Position, CreateExplosionStrike(canSlow, canBurn));
    }

    Strike CreateExplosionStrike(bool canSlow, bool canBurn) const {
        const Evolutions evolutions = GetUnlockedEvolutions();
        Strike strike = MakeNonCriticalStrike(GetFullDamage());
        if (canSlow && evolutions[Slowing]) strike.Slow = CreateSlow();
        if (canBurn && evolutions[Burning]) strike.Burn = NormalBurn;
        return strike;
    }

    void SpawnExplosion(Point position, const Strike& strike) const {
        const bool isLarger = GetUnlockedEvolutions()[Larger];
        SpawnBlast(*effDead, position, strike, GetSize(isLarger ? Tuning().SizeDeadElvolve : 1));
    }

    static SlowData CreateSlow() {
        return MakeIcySlow(ObjectTag::IceSlow, Tuning().PercentSlowlyDeadElvolve, Tuning().DurationIceSlowDeadElvolve);
    }
};
COMPONENT(AbilityDead);
}  // namespace
