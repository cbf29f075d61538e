#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Charge.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// Rockets that fly at nearby enemies and explode on impact.
class AbilityRocket : public RepeatingAbility {
public:
    const Template *straightRocket = nullptr, *straightRocketEl = nullptr, *straightRocket1 = nullptr;
    float moveSpeed = 10, sizeEvo2 = 1.25f;
    int moreWhenEvolved = 5;
    FIELDS(straightRocket, straightRocketEl, straightRocket1, moveSpeed, sizeEvo2, moreWhenEvolved)

private:
    enum Branch { More, Burning, Larger };

    Routine Activate(Evolutions evolutions) override {
        auto& config = Tuning();
        float radius = config.RadiusRocket * (evolutions[More] ? config.PerRadiusRocket : 1);
        auto targets = FindTargetsInRandomOrder(radius);
        int extraRockets = evolutions[More] ? moreWhenEvolved : 0;
        for (int i = 0; i < Attributes.Number + extraRockets; i++) {
            Collider* target = size_t(i) < targets.size() ? MathExtension::Random(targets).Get() : nullptr;
            Point targetPosition =
                target ? target->Owner().WorldPosition() : GetFreePositionAround(hero->Position(), radius);
            Strike strike = MakeStrike(GetDamageWithoutStarBonus());
            strike.Burn = evolutions[Burning];
            if (Attributes.FixCritRate >= 0) strike.Damage.RateCrit = Attributes.FixCritRate;
            Charge& rocket = Charge::Spawn(GetPrefab(evolutions), GetProjectileOrigin(), strike,
                                           GetSize(evolutions[Larger] ? sizeEvo2 : 1));
            if (evolutions[Ultimate])
                rocket.LeaveFireAfterExplosion(strike.Damage.Value * config.Rocket_FlameDamageMul, GetSize(sizeEvo2),
                                               GetDuration(config.Rocket_FlameDestroyTime));
            rocket.FlyTo(targetPosition, moveSpeed);
            Sound::Play("SFX/Phóng tên lửa", Owner());
            co_await Seconds(config.DelayRocket);
        }
    }

    const Template& GetPrefab(const Evolutions& evolutions) const {
        if (evolutions[Ultimate]) return *straightRocket1;
        return evolutions[Larger] ? *straightRocketEl : *straightRocket;
    }
};
COMPONENT(AbilityRocket)
}  // namespace
