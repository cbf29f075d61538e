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
    const Template* effDead = nullptr;
    FIELDS(effDead)

private:
    enum Branch { Slowing, Burning, Larger };

    void OnWake() override { Listen(On::KillEnemy, &AbilityDead::OnKill); }
    void OnKill(const EnemyDieData& death) {
        constexpr int houndId = 3;
        const bool explodesAnyway = death.Id == houndId;  // hounds explode even without this ability
        const float roll = MathExtension::Random(0.f, 1.f);
        const bool triggersExplosion = Attributes.Dmg > 0 && !explodesAnyway && roll <= Tuning().RateDead;
        if (triggersExplosion) Explode(death.Position, roll);
    }

    // `roll` is the random number that has triggered the explosion. It also decides which effects the explosion has.
    void Explode(Point position, float roll) const {
        Evolutions evolutions = GetUnlockedEvolutions(Entity->Index);
        const float slowChance = Tuning().RateIceSlowDeadElvolve;
        const float burnChance = Tuning().RateBurnDeadElvolve;
        const float largerSize = Tuning().SizeDeadElvolve;
        Strike strike = MakeNonCriticalStrike(GetBaseDmg());
        if (evolutions[Slowing] && roll <= slowChance) strike.Slow = CreateSlow();
        if (evolutions[Burning] && roll <= burnChance) strike.Burn = NormalBurn;
        const Template& explosionPrefab = *effDead;
        SpawnBlast(explosionPrefab, position, strike, GetSize(evolutions[Larger] ? largerSize : 1));
    }

    static SlowData CreateSlow() {
        const float lostSpeedShare = Tuning().PercentSlowlyDeadElvolve;
        const float duration = Tuning().DurationIceSlowDeadElvolve;
        return MakeIcySlow(ObjectTag::IceSlow, lostSpeedShare, duration);
    }
};
COMPONENT(AbilityDead);
}  // namespace
