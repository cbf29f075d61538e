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
        float searchRadius = Tuning().RadiusRocket * (evolutions[More] ? Tuning().PerRadiusRocket : 1);
        std::vector<Ref<Collider>> targets = FindTargetsInRandomOrder(searchRadius);
        int extraRocketCount = evolutions[More] ? moreWhenEvolved : 0;
        for (int i = 0; i < Attributes.Number + extraRocketCount; i++) {
            bool isAimed = i < int(targets.size());  // one rocket for each target; further rockets fly anywhere
            Collider* target = isAimed ? MathExtension::Random(targets).Get() : nullptr;
            Point goal =
                target ? target->Owner().WorldPosition() : GetFreePositionAround(hero->Position(), searchRadius);
            LaunchRocket(goal, evolutions);
            co_await Seconds(Tuning().DelayRocket);
        }
    }

    void LaunchRocket(Point targetPosition, const Evolutions& evolutions) {
        constexpr const char* launchSound = "SFX/Phóng tên lửa";
        Strike strike = MakeStrike(GetAbilityDamage());
        strike.Burn = evolutions[Burning] ? 1 : 0;
        bool hasOwnCritRate = Attributes.FixCritRate >= 0;
        if (hasOwnCritRate) strike.Damage.RateCrit = Attributes.FixCritRate;
        float size = GetSize(evolutions[Larger] ? sizeEvo2 : 1);
        Charge& rocket = Charge::Spawn(GetPrefab(evolutions), GetProjectileOrigin(), strike, size);
        if (evolutions[Ultimate])
            rocket.LeaveFireAfterExplosion(strike.Damage.Value * Tuning().Rocket_FlameDamageMul, GetSize(sizeEvo2),
                                           GetDuration(Tuning().Rocket_FlameDestroyTime));
        rocket.FlyTo(targetPosition, moveSpeed);
        Sound::Play(launchSound, Owner());
    }

    const Template& GetPrefab(const Evolutions& evolutions) const {
        if (evolutions[Ultimate]) return *straightRocket1;
        return evolutions[Larger] ? *straightRocketEl : *straightRocket;
    }
};
COMPONENT(AbilityRocket);
}  // namespace
