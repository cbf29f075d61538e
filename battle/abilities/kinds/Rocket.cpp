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
    int additionalRockets = 5;  // launched with the branch `More`
    FIELDS(straightRocket, straightRocketEl, straightRocket1, moveSpeed, sizeEvo2, additionalRockets)

private:
    enum Branch { More, Burning, Larger };

    Routine Activate(Evolutions evolutions) override {
        const float range = GetRange(evolutions);
        const std::vector<Ref<Collider>> targets = FindTargetsInRandomOrder(range);
        const int bonusRocketCount = evolutions[More] ? additionalRockets : 0;
        for (int i = 0; i < Attributes.Number + bonusRocketCount; i++) {
            const bool isAimed = i < int(targets.size());
            const Point goal = isAimed ? GetPositionOfRandomTarget(targets, range) : GetRandomPosition(range);
            LaunchRocket(goal, evolutions);
            co_await Seconds(Tuning().DelayRocket);
        }
    }

    static float GetRange(const Evolutions& evolutions) {
        const float longerRangeFactor = Tuning().PerRadiusRocket;
        return Tuning().RadiusRocket * (evolutions[More] ? longerRangeFactor : 1);
    }

    // Returns a random position within `range` if the target has died since the first rocket.
    Point GetPositionOfRandomTarget(const std::vector<Ref<Collider>>& targets, float range) const {
        const Collider* target = MathExtension::Random(targets).Get();
        return target ? target->Owner().WorldPosition() : GetRandomPosition(range);
    }

    Point GetRandomPosition(float range) const { return GetFreePositionAround(hero->Position(), range); }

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
