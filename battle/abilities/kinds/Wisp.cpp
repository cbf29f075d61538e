#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Knife.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
// Lights that circle the hero and damage enemies.
class AbilityWisp : public RepeatingAbility {
public:
    const Template *normalWisp = nullptr, *ultiWisp = nullptr;
    float evol3_Burn = .2f;
    // Durations of the ultimate's phases in seconds: the lights circle, move towards the hero, and leave in a spiral.
    float ultimate_WaitForReleaseWisp = 4, ultimate_TimeRecallWisp = 1, ultimate_TimeReleaseWisp = 3;
    float ultimate_ReleaseIncreSpeedPerSecond = 2, ultimate_SpeedRotateRelease = 3;
    FIELDS(normalWisp, ultiWisp, evol3_Burn, ultimate_WaitForReleaseWisp, ultimate_TimeRecallWisp,
           ultimate_TimeReleaseWisp, ultimate_ReleaseIncreSpeedPerSecond, ultimate_SpeedRotateRelease)

private:
    enum Branch { Larger, Quick, Burning };

    Routine Activate(Evolutions evolutions) override {
        if (!evolutions[Ultimate]) {
            SpawnRing(evolutions);
            co_return;
        }
        RoutineHandle ultimate;
        Run(ultimate, RunUltimate(evolutions));  // continues while abilities are paused
        co_await ultimate;
    }
    float GetActivationInterval(const Evolutions& evolutions) const override {
        return evolutions[Ultimate] ? 0 : GetCooldown(evolutions);
    }

    void SpawnRing(const Evolutions& evolutions) {
        Knife& ring = CreateRing(*normalWisp, evolutions);
        Pool::ReleaseAfter(ring.Owner(), GetDuration(Tuning().ExitWisp));
    }

    Routine RunUltimate(Evolutions evolutions) {
        if (currentWisp) Pool::Release(currentWisp->Owner());
        Knife& ring = CreateRing(*ultiWisp, evolutions);
        Hold ringHold = Pool::KeepSpawned(ring.Owner());
        co_await Seconds(ultimate_WaitForReleaseWisp);

        // The lights move towards the hero.
        constexpr float recallDistance = .8f;  // fraction of the ring's radius
        for (float elapsedTime = 0; elapsedTime < ultimate_TimeRecallWisp; elapsedTime += Time::Delta()) {
            ring.ExtraRadius = -recallDistance * ring.radiusVisual * elapsedTime / ultimate_TimeRecallWisp;
            co_await NextStep();
        }

        // The lights leave in a spiral.
        ring.Speed = ultimate_SpeedRotateRelease * GetSpeedFactor(evolutions);
        const double releaseTime = Time::Now();
        while (Time::Now() - releaseTime < ultimate_TimeReleaseWisp) {
            ring.Spiral += ultimate_ReleaseIncreSpeedPerSecond * Time::Delta();
            co_await NextStep();
        }
    }

    Knife& CreateRing(const Template& prefab, const Evolutions& evolutions) {
        auto& ring = *Pool::Spawn<Knife>(prefab, hero->Owner());
        float burnFactor = evolutions[Burning] ? evol3_Burn : 0;
        ring.SetAttack(*hero, [this, burnFactor] {
            Strike strike = MakeNonCriticalStrike(GetBaseDmg());
            strike.Force = Attributes.ForceValue;
            strike.Burn = burnFactor;
            return strike;
        });
        ring.SetBladeCount(Attributes.Number);
        ring.SetScale(GetSize(evolutions[Larger] ? Tuning().ScaleWisp : 1));
        ring.Speed = Tuning().SpeedWisp * GetSpeedFactor(evolutions);
        currentWisp = ring;
        return ring;
    }
    static float GetSpeedFactor(const Evolutions& evolutions) {
        return evolutions[Quick] ? Tuning().IncreaseSpeedWisp : 1;
    }

    Ref<Knife> currentWisp;
};
COMPONENT(AbilityWisp);
}  // namespace
