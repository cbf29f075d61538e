#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Knife.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
// Lights that circle the hero and damage enemies. The lights of the ultimate first circle the hero, then come closer,
// and finally leave in a spiral.
class AbilityWisp : public RepeatingAbility {
public:
    const Template *normalRing = nullptr, *ultimateRing = nullptr;
    float burnFactor = .2f;                                             // branch `Burning`
    float circleDuration = 4, approachDuration = 1, leaveDuration = 3;  // phases of the ultimate, in seconds
    float leaveSpeed = 2;                                               // outwards, in units per second
    float leaveRotationSpeed = 3;                                       // around the hero, as a LightRing::Speed
    FIELDS(StoredAs("normalWisp") = normalRing, StoredAs("ultiWisp") = ultimateRing,
           StoredAs("evol3_Burn") = burnFactor, StoredAs("ultimate_WaitForReleaseWisp") = circleDuration,
           StoredAs("ultimate_TimeRecallWisp") = approachDuration, StoredAs("ultimate_TimeReleaseWisp") = leaveDuration,
           StoredAs("ultimate_ReleaseIncreSpeedPerSecond") = leaveSpeed,
           StoredAs("ultimate_SpeedRotateRelease") = leaveRotationSpeed)

private:
    enum Branch { Larger, Quick, Burning };
    using LightRing = Knife;  // a Knife is a ring of any objects that circle a fighter

    Routine Activate(Evolutions evolutions) override {
        if (!evolutions[Ultimate]) {
            SpawnTemporaryRing(evolutions);
            co_return;
        }
        RoutineHandle ultimate;
        Run(ultimate, RunUltimate(evolutions));  // a separate routine, because it continues while abilities are paused
        co_await ultimate;
    }
    float GetActivationInterval(const Evolutions& evolutions) const override {
        return evolutions[Ultimate] ? 0 : GetCooldown(evolutions);
    }

    void SpawnTemporaryRing(const Evolutions& evolutions) {
        const float lightSize = evolutions[Larger] ? Tuning().ScaleWisp : 1;
        const float speedFactor = evolutions[Quick] ? Tuning().IncreaseSpeedWisp : 1;
        LightRing& ring = SpawnRing(*normalRing, evolutions[Burning]);
        ring.SetScale(GetSize(lightSize));
        ring.Speed = Tuning().SpeedWisp * speedFactor;
        Pool::ReleaseAfter(ring.Owner(), GetDuration(Tuning().ExitWisp));
        temporaryRing = ring;
    }

    // The branches Larger and Quick do not change the ultimate.
    Routine RunUltimate(Evolutions evolutions) {
        if (temporaryRing) Pool::Release(temporaryRing->Owner());  // remains from before the ultimate was learnt
        LightRing& ring = SpawnRing(*ultimateRing, evolutions[Burning]);
        ring.SetScale(1);
        ring.Speed = Tuning().SpeedWisp;
        ScopedHold ringHold = Pool::KeepSpawned(ring.Owner());
        co_await Seconds(circleDuration);
        co_await MoveLightsTowardsHero(&ring);
        ring.Speed = leaveRotationSpeed;
        co_await MoveLightsAwayInSpiral(&ring);
    }

    Routine MoveLightsTowardsHero(LightRing* ring) {
        constexpr float approachedShare = .8f;  // share of the distance between the lights and the hero
        const float maxApproach = approachedShare * ring->radiusVisual;
        for (float time = 0; time < approachDuration; time += Time::Delta()) {
            ring->ExtraRadius = -maxApproach * time / approachDuration;
            co_await NextStep();
        }
    }

    Routine MoveLightsAwayInSpiral(LightRing* ring) {
        const double endTime = Time::Now() + leaveDuration;
        while (Time::Now() < endTime) {
            ring->Spiral += leaveSpeed * Time::Delta();
            co_await NextStep();
        }
    }

    LightRing& SpawnRing(const Template& prefab, bool isBurning) {
        LightRing& ring = *Pool::Spawn<LightRing>(prefab, hero->Owner());
        ring.SetAttackerAndStrike(*hero, [this, isBurning] { return CreateLightStrike(isBurning); });
        ring.SetBladeCount(Attributes.Number);
        return ring;
    }

    Strike CreateLightStrike(bool isBurning) const {
        Strike strike = MakeNonCriticalStrike(GetBaseDmg());
        strike.Force = Attributes.ForceValue;
        strike.Burn = isBurning ? burnFactor : NoBurn;
        return strike;
    }

    Ref<LightRing> temporaryRing;  // the latest ring without the ultimate
};
COMPONENT(AbilityWisp);
}  // namespace
