#include "battle/abilities/AbstractAbility.h"
#include "battle/abilities/kinds/settings/RocketSettings.h"
#include "battle/attacks/Charge.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Hero.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "framework/Draws.h"

namespace {
// Rockets that fly at nearby enemies and explode on impact. The ultimate leaves fires.
class AbilityRocket : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { More, Burning, Larger };  // `More` also extends the range

    // Launches as many rockets at enemies as there are enemies in range. The others fly to random positions. Each
    // rocket chooses its enemy at random, so several rockets can fly to the same one.
    Routine Activate(Evolutions evolutions) override {
        const float range = settings.Range() * (evolutions[More] ? settings.LongRangeFactor() : 1);
        const std::vector<Ref<Collider>> targets = FindTargetsInRandomOrder(range);
        const int rocketCount = Attributes.Number + (evolutions[More] ? settings.AdditionalRockets() : 0);
        for (int i = 0; i < rocketCount; i++) {
            const bool isAimed = i < int(targets.size());
            const Collider* target = isAimed ? MathExtension::Random(targets).Get() : nullptr;  // null if it has died
            const Point goal =
                target ? target->Owner().WorldPosition() : GetFreePositionAround(hero->Position(), range);
            LaunchRocket(goal, evolutions);
            co_await Seconds(settings.LaunchInterval());
        }
    }

    void LaunchRocket(Point goal, const Evolutions& evolutions) {
        const float size = GetSize(evolutions[Larger] ? settings.LargeSize() : 1);
        const Strike strike = CreateRocketStrike(evolutions);
        Charge& rocket = Charge::Spawn(GetRocketTemplate(evolutions), GetProjectileOrigin(), strike, size);
        if (evolutions[Ultimate]) LeaveFireAfterExplosion(rocket);
        rocket.FlyTo(goal, settings.Speed());
        Sound::Play("rocket", Owner());
    }

    const Template& GetRocketTemplate(const Evolutions& evolutions) const {
        if (evolutions[Ultimate]) return settings.UltimateRocket();
        return evolutions[Larger] ? settings.LargeRocket() : settings.NormalRocket();
    }

    Strike CreateRocketStrike(const Evolutions& evolutions) const {
        Strike strike = MakeStrike(GetDamageWithoutBoosts());
        strike.Burn = evolutions[Burning] ? NormalBurn : NoBurn;
        if (Attributes.FixCritRate >= 0) strike.Damage.RateCrit = Attributes.FixCritRate;  // replaces the hero's chance
        return strike;
    }

    void LeaveFireAfterExplosion(Charge& rocket) const {
        const float size = GetSize(settings.LargeSize());  // independent of the branch `Larger`
        const float damage = rocket.Damage.Value * settings.FireDamageFactor();
        rocket.LeaveFireAfterExplosion(damage, size, GetDuration(settings.FireDuration()));
    }

    RocketSettings settings;
};
COMPONENT(AbilityRocket);
}  // namespace
