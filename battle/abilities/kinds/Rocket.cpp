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
    const Template* straightRocket = nullptr;
    const Template* straightRocketEl = nullptr;  // with the branch `Larger`
    const Template* straightRocket1 = nullptr;   // with the ultimate
    float moveSpeed = 10;
    float sizeEvo2 = 1.25f;     // with the branch `Larger`
    int additionalRockets = 5;  // with the branch `More`, which also extends the range
    FIELDS(straightRocket, straightRocketEl, straightRocket1, moveSpeed, sizeEvo2, additionalRockets)

private:
    enum Branch { More, Burning, Larger };

    // Aims as many rockets as there are targets, and launches the others at random positions. Each aimed rocket chooses
    // its target at random, so several rockets can fly to the same target.
    Routine Activate(Evolutions evolutions) override {
        const float rangeFactor = evolutions[More] ? Tuning().PerRadiusRocket : 1;
        const float range = Tuning().RadiusRocket * rangeFactor;
        const std::vector<Ref<Collider>> targets = FindTargetsInRandomOrder(range);
        const int aimedRocketCount = int(targets.size());
        const int rocketCount = Attributes.Number + (evolutions[More] ? additionalRockets : 0);
        for (int i = 0; i < rocketCount; i++) {
            const bool isAimed = i < aimedRocketCount;
            const Point goal = isAimed ? GetPositionOfRandomTarget(targets, range) : GetRandomPosition(range);
            LaunchRocket(goal, evolutions);
            co_await Seconds(Tuning().DelayRocket);
        }
    }

    // Returns a random position within `range` if the target has died since the first rocket.
    Point GetPositionOfRandomTarget(const std::vector<Ref<Collider>>& targets, float range) const {
        const Collider* target = MathExtension::Random(targets).Get();
        return target ? target->Owner().WorldPosition() : GetRandomPosition(range);
    }

    Point GetRandomPosition(float range) const { return GetFreePositionAround(hero->Position(), range); }

    void LaunchRocket(Point targetPosition, const Evolutions& evolutions) {
        const float size = GetSize(evolutions[Larger] ? sizeEvo2 : 1);
        const Strike strike = CreateRocketStrike(evolutions);
        Charge& rocket = Charge::Spawn(GetPrefab(evolutions), GetProjectileOrigin(), strike, size);
        if (evolutions[Ultimate]) LeaveFireAfterExplosion(rocket);
        rocket.FlyTo(targetPosition, moveSpeed);
        Sound::Play("rocket", Owner());
    }

    Strike CreateRocketStrike(const Evolutions& evolutions) const {
        Strike strike = MakeStrike(GetAbilityDamage());
        strike.Burn = evolutions[Burning] ? NormalBurn : NoBurn;
        if (Attributes.FixCritRate >= 0) strike.Damage.RateCrit = Attributes.FixCritRate;  // replaces the hero's chance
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
