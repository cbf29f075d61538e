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
    const Template *normalWisp = nullptr, *ultiWisp = nullptr;
    float evol3_Burn = .2f;  // branch `Burning`
    // Durations of the ultimate's phases in seconds: the lights circle, move towards the hero, and leave in a spiral.
    float ultimate_WaitForReleaseWisp = 4, ultimate_TimeRecallWisp = 1, ultimate_TimeReleaseWisp = 3;
    // How fast the lights leave: outwards in units per second, and around the hero as a LightRing::Speed.
    float ultimate_ReleaseIncreSpeedPerSecond = 2, ultimate_SpeedRotateRelease = 3;
    FIELDS(normalWisp, ultiWisp, evol3_Burn, ultimate_WaitForReleaseWisp, ultimate_TimeRecallWisp,
           ultimate_TimeReleaseWisp, ultimate_ReleaseIncreSpeedPerSecond, ultimate_SpeedRotateRelease)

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
        LightRing& ring = SpawnRing(*normalWisp, evolutions[Burning]);
        ring.SetScale(GetSize(lightSize));
        ring.Speed = Tuning().SpeedWisp * speedFactor;
        Pool::ReleaseAfter(ring.Owner(), GetDuration(Tuning().ExitWisp));
        currentWisp = ring;
    }

    // The branches Larger and Quick do not change the ultimate.
    Routine RunUltimate(Evolutions evolutions) {
        if (currentWisp) Pool::Release(currentWisp->Owner());  // remains from before the ultimate was learnt
        LightRing& ring = SpawnRing(*ultiWisp, evolutions[Burning]);
        ring.SetScale(1);
        ring.Speed = Tuning().SpeedWisp;
        ScopedHold ringHold = Pool::KeepSpawned(ring.Owner());
        co_await Seconds(ultimate_WaitForReleaseWisp);
        co_await MoveLightsTowardsHero(&ring);
        ring.Speed = ultimate_SpeedRotateRelease;
        co_await MoveLightsAwayInSpiral(&ring);
    }

    Routine MoveLightsTowardsHero(LightRing* ring) {
        constexpr float approachedShare = .8f;  // share of the distance between the lights and the hero
        const float maxApproach = approachedShare * ring->radiusVisual;
        for (float time = 0; time < ultimate_TimeRecallWisp; time += Time::Delta()) {
            ring->ExtraRadius = -maxApproach * time / ultimate_TimeRecallWisp;
            co_await NextStep();
        }
    }

    Routine MoveLightsAwayInSpiral(LightRing* ring) {
        const double endTime = Time::Now() + ultimate_TimeReleaseWisp;
        while (Time::Now() < endTime) {
            ring->Spiral += ultimate_ReleaseIncreSpeedPerSecond * Time::Delta();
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
        strike.Burn = isBurning ? evol3_Burn : NoBurn;
        return strike;
    }

    Ref<LightRing> currentWisp;  // the latest ring without the ultimate
};
COMPONENT(AbilityWisp);
}  // namespace
