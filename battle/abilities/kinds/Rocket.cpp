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
        const float widerSearchFactor = Tuning().PerRadiusRocket;
        const float searchRadius = Tuning().RadiusRocket * (evolutions[More] ? widerSearchFactor : 1);
        const std::vector<Ref<Collider>> targets = FindTargetsInRandomOrder(searchRadius);
        const int extraRocketCount = evolutions[More] ? moreWhenEvolved : 0;
        const int aimedRocketCount = int(targets.size());  // further rockets fly to random positions
        for (int i = 0; i < Attributes.Number + extraRocketCount; i++) {
            const Collider* randomTarget = i < aimedRocketCount ? MathExtension::Random(targets).Get() : nullptr;
            const Point goal = randomTarget ? randomTarget->Owner().WorldPosition()
                                            : GetFreePositionAround(hero->Position(), searchRadius);
            LaunchRocket(goal, evolutions);
            co_await Seconds(Tuning().DelayRocket);
        }
    }

    void LaunchRocket(Point targetPosition, const Evolutions& evolutions) {
        constexpr const char* launchSound = "SFX/Phóng tên lửa";
        const float largerSize = sizeEvo2;
        const float size = GetSize(evolutions[Larger] ? largerSize : 1);
        const Strike strike = CreateRocketStrike(evolutions);
        Charge& rocket = Charge::Spawn(GetPrefab(evolutions), GetProjectileOrigin(), strike, size);
        if (evolutions[Ultimate]) LeaveFireAfterExplosion(rocket);
        rocket.FlyTo(targetPosition, moveSpeed);
        Sound::Play(launchSound, Owner());
    }

    Strike CreateRocketStrike(const Evolutions& evolutions) const {
        Strike strike = MakeStrike(GetAbilityDamage());
        strike.Burn = evolutions[Burning] ? NormalBurn : NoBurn;
        const bool hasOwnCritRate = Attributes.FixCritRate >= 0;
        if (hasOwnCritRate) strike.Damage.RateCrit = Attributes.FixCritRate;
        return strike;
    }

    void LeaveFireAfterExplosion(Charge& rocket) const {
        const float fireSize = GetSize(sizeEvo2);  // the fire always has the size of the `Larger` branch
        const float fireDamage = rocket.Damage.Value * Tuning().Rocket_FlameDamageMul;
        rocket.LeaveFireAfterExplosion(fireDamage, fireSize, GetDuration(Tuning().Rocket_FlameDestroyTime));
    }

    const Template& GetPrefab(const Evolutions& evolutions) const {
        if (evolutions[Ultimate]) return *straightRocket1;
        return evolutions[Larger] ? *straightRocketEl : *straightRocket;
    }
};
COMPONENT(AbilityRocket);
}  // namespace
