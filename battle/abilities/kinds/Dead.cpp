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
        auto& config = Tuning();
        float roll = MathExtension::Random(0.f, 1.f);
        if (Attributes.Dmg <= 0 || death.Id == houndId || roll > config.RateDead) return;
        Evolutions evolutions = GetUnlockedEvolutions(Entity->Index);
        Strike strike = MakeNonCriticalStrike(GetBaseDmg());
        if (evolutions[Slowing] && roll <= config.RateIceSlowDeadElvolve)
            strike.Slow = {.Agent = ObjectTag::IceSlow,
                           .Percent = config.PercentSlowlyDeadElvolve,
                           .Duration = config.DurationIceSlowDeadElvolve,
                           .IsColor = true};
        if (evolutions[Burning] && roll <= config.RateBurnDeadElvolve) strike.Burn = 1;
        SpawnBlast(*effDead, death.Position, strike, GetSize(evolutions[Larger] ? config.SizeDeadElvolve : 1));
    }
};
COMPONENT(AbilityDead)
}  // namespace
