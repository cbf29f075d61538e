// Killed enemies may explode. A single random number decides whether they do and which effects the explosion has.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/enemies/EnemyDieData.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
class AbilityDead : public AbstractAbility {
public:
    const Template* effDead = nullptr;
    FIELDS(effDead)

private:
    enum Branch { Slowing, Burning, Larger };

    void OnWake() override { Listen(On::KillEnemy, &AbilityDead::OnKill); }
    void OnKill(const EnemyDieData& death) {
        constexpr int burstsAnyway = 3;  // ID of the hound, which always explodes
        auto& t = Tuning();
        float luck = MathExtension::Random(0.f, 1.f);
        if (Attributes.Dmg <= 0 || death.Id == burstsAnyway || luck > t.RateDead) return;
        Evolutions has = GetEvolutions(Entity->Index);
        Strike strike = MakeNonCriticalStrike(GetBaseDmg());
        if (has[Slowing] && luck <= t.RateIceSlowDeadElvolve)
            strike.Slow = {.Agent = ObjectTag::IceSlow,
                           .Percent = t.PercentSlowlyDeadElvolve,
                           .Duration = t.DurationIceSlowDeadElvolve,
                           .IsColor = true};
        if (has[Burning] && luck <= t.RateBurnDeadElvolve) strike.Burn = 1;
        SpawnBlast(*effDead, death.Position, strike, GetSize(has[Larger] ? t.SizeDeadElvolve : 1));
    }
};
COMPONENT(AbilityDead)
}  // namespace
