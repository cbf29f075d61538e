#include "battle/abilities/AbstractAbility.h"
#include "battle/abilities/kinds/settings/WispSettings.h"
#include "battle/attacks/RotatingRing.h"
#include "battle/fighters/Hero.h"
#include "engine/base/FieldsOf.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"

namespace {
// Lights that circle the hero and damage enemies. Normal lights disappear after a while and return after a cooldown.
// The ultimate repeats three phases without a cooldown: the lights circle the hero, come closer, and leave in a spiral.
class AbilityWisp : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Larger, Quick, Burning };  // improvements that the player can choose

    Routine Activate(Evolutions evolutions) override {
        if (evolutions[Ultimate]) {
            RoutineHandle ultimate;
            Run(ultimate, RunUltimate(evolutions));  // continues while the hero's abilities are paused
            co_await ultimate;
        } else {
            SpawnNormalRing(evolutions);
        }
    }
    float GetActivationInterval(const Evolutions& evolutions) const override {
        return evolutions[Ultimate] ? 0 : GetCooldown(evolutions);
    }

    void SpawnNormalRing(const Evolutions& evolutions) {
        const float lightSize = evolutions[Larger] ? settings.LargeLightSize() : 1;
        const float speedFactor = evolutions[Quick] ? settings.QuickFactor() : 1;
        RotatingRing& ring = SpawnRing(settings.NormalRing(), evolutions[Burning]);
        ring.SetScale(GetSize(lightSize));
        ring.Speed = settings.Speed() * speedFactor;
        Pool::ReleaseAfter(ring.Owner(), GetDuration(settings.Duration()));
        currentWisp = ring;
    }

    // The branches Larger and Quick do not change the ultimate.
    Routine RunUltimate(Evolutions evolutions) {
        if (currentWisp) Pool::Release(currentWisp->Owner());  // remains from before the ultimate was learnt
        RotatingRing& ring = SpawnRing(settings.UltimateRing(), evolutions[Burning]);
        ring.SetScale(1);
        ring.Speed = settings.Speed();
        ScopedHold ringHold = Pool::KeepSpawned(ring.Owner());
        co_await Seconds(settings.CirclingDuration());
        co_await MoveLightsTowardsHero(&ring);
        co_await MoveLightsAwayInSpiral(&ring);
    }

    Routine MoveLightsTowardsHero(RotatingRing* ring) {
        constexpr float approachedShare = .8f;  // share of the distance between the lights and the hero
        const float maxApproach = approachedShare * ring->radiusVisual;
        const float duration = settings.ApproachDuration();
        for (float age = 0; age < duration; age += Time::Delta()) {
            ring->ExtraRadius = -maxApproach * age / duration;
            co_await NextStep();
        }
    }

    Routine MoveLightsAwayInSpiral(RotatingRing* ring) {
        ring->Speed = settings.SpiralRotationSpeed();
        const double endTime = Time::Now() + settings.SpiralDuration();
        while (Time::Now() < endTime) {
            ring->Spiral += settings.SpiralOutwardSpeed() * Time::Delta();
            co_await NextStep();
        }
    }

    RotatingRing& SpawnRing(const Template& ringTemplate, bool isBurning) {
        RotatingRing& ring = *Pool::Spawn<RotatingRing>(ringTemplate, hero->Owner());
        ring.SetAttackerAndStrike(*hero, [this, isBurning] {
            Strike strike = MakeNonCriticalStrike(GetFullDamage());
            strike.Force = Attributes.ForceValue;
            strike.Burn = isBurning ? settings.BurnDamageFactor() : NoBurn;
            return strike;
        });
        ring.SetPartCount(Attributes.Number);
        return ring;
    }

    WispSettings settings;
    Ref<RotatingRing> currentWisp;  // the latest normal ring
};
COMPONENT(AbilityWisp);
}  // namespace
