#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/enemies/EnemyDieData.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
// Makes killed enemies explode with a certain probability. The same random number also decides which effects the
// explosion has.
class AbilityDead : public AbstractAbility {
public:
    const Template* effDead = nullptr;
    FIELDS(effDead)

private:
    enum Branch { Slowing, Burning, Larger };

    void OnWake() override { Listen(On::KillEnemy, &AbilityDead::OnKill); }
    void OnKill(const EnemyDieData& death) {
        constexpr int houndId = 3;  // hounds always explode, even without this ability
        float randomValue = MathExtension::Random(0.f, 1.f);
        bool explodes = Attributes.Dmg > 0 && death.Id != houndId && randomValue <= Tuning().RateDead;
        if (explodes) Explode(death.Position, randomValue);
    }

    void Explode(Point position, float randomValue) const {
        auto& config = Tuning();
        Evolutions evolutions = GetUnlockedEvolutions(Entity->Index);
        bool slowsTargets = evolutions[Slowing] && randomValue <= config.RateIceSlowDeadElvolve;
        bool burnsTargets = evolutions[Burning] && randomValue <= config.RateBurnDeadElvolve;
        Strike strike = MakeNonCriticalStrike(GetBaseDmg());
        if (slowsTargets)
            strike.Slow = {.Agent = ObjectTag::IceSlow,
                           .Percent = config.PercentSlowlyDeadElvolve,
                           .Duration = config.DurationIceSlowDeadElvolve,
                           .IsColor = true};
        if (burnsTargets) strike.Burn = 1;
        SpawnBlast(*effDead, position, strike, GetSize(evolutions[Larger] ? config.SizeDeadElvolve : 1));
    }
};
COMPONENT(AbilityDead);
}  // namespace
