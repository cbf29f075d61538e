// Lights that circle the hero, and the bubble around him.
#include "battle/Hero.h"
#include "battle/Knife.h"
#include "battle/abilities/AbstractAbility.h"
#include "engine/Pool.h"
#include "engine/Time.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
class AbilityWisp : public AbilityCycle {
public:
    const Template* normalWisp = nullptr;
    float evol3_Burn = .2f;
    // The ultimate's course: they circle, come in, and go out in a spiral.
    float ultimate_WaitForReleaseWisp = 4, ultimate_TimeRecallWisp = 1, ultimate_TimeReleaseWisp = 3;
    float ultimate_ReleaseIncreSpeedPerSecond = 2, ultimate_SpeedRotateRelease = 3;
    FIELDS(normalWisp, evol3_Burn, ultimate_WaitForReleaseWisp, ultimate_TimeRecallWisp, ultimate_TimeReleaseWisp,
           ultimate_ReleaseIncreSpeedPerSecond, ultimate_SpeedRotateRelease)

private:
    Routine Act(Evolutions has) override {
        auto& ring = *Pool::Spawn<Knife>(*normalWisp, hero->Owner());
        ring.Owner().Scale = Vec{1, 1} * GetSize(has[0] ? Tuning().ScaleWisp : 1);
        ring.Speed = Tuning().SpeedWisp * (has[1] ? Tuning().IncreaseSpeedWisp : 1);
        ring.Set(*hero, [this, burn = has[2] ? evol3_Burn : 0] {
            Strike strike = StrikeOf(GetBaseDmg());
            strike.Force = Attributes.ForceValue;
            strike.Burn = burn;
            return strike;
        });
        ring.SetNet(Attributes.Number);
        if (!has[3]) {
            Pool::GiveBack(ring.Owner(), GetDuration(Tuning().ExitWisp));
            co_return;
        }
        co_await Seconds(ultimate_WaitForReleaseWisp);
        float normal = ring.radiusVisual;
        for (double start = Time::Now(), part; (part = (Time::Now() - start) / ultimate_TimeRecallWisp) < 1;
             co_await NextStep())
            ring.radiusVisual = normal * float(1 - .8 * part);
        ring.Speed = ultimate_SpeedRotateRelease;
        for (double start = Time::Now(); Time::Now() - start < ultimate_TimeReleaseWisp; co_await NextStep())
            ring.radiusVisual += ultimate_ReleaseIncreSpeedPerSecond * Time::Delta();
        ring.radiusVisual = normal;
        Pool::GiveBack(ring.Owner());
    }
    float Rest(const Evolutions& has) const override { return has[3] ? 0 : GetCooldown(has); }
};
COMPONENT(AbilityWisp)

class AbilityShield : public AbilityCycle {
    Routine Act(Evolutions has) override {
        float seconds = GetDuration(has[1] ? Tuning().PerDurationIncreaseLightShield : 1);
        hero->CreateShield(Attributes.Shield, seconds, has[2]);
        if (has[0]) {
            faster.Kill();
            faster = Run(hero->Faster(Tuning().PerSpeedIncreaseGiantization, GetDuration(1)), hero->TagOf("Ability"));
        }
        co_return;
    }
    // Nothing else shortens it.
    float Rest(const Evolutions& has) const override {
        return Attributes.Cooldown * (has[1] ? Tuning().PerCooldownIncreaseLightShieldElvolve : 1);
    }
    RoutineHandle faster;
};
COMPONENT(AbilityShield)

// A hit calls up a bubble and pushes everybody away; then the charm has to rest.
class AbilityAmulet : public AbstractAbility {
    void OnWake() override { Listen(On::BeforeHitHero, &AbilityAmulet::OnBeforeHit); }
    void OnLevel() override {}
    void OnBeforeHit(const HeroHitData& hit) {
        if (&hit.Who == hero && !resting.IsRunning()) resting = Run(Protect(), hero->TagOf("Ability"));
    }
    Routine Protect() {
        Evolutions has = EvolutionsOf(Entity->Index);
        hero->CreateShield(Attributes.Shield, GetDuration(1), false);
        hero->CreateAmulet();
        float seconds = Tuning().TimeShieldAmulet;
        if (has[1]) Run(hero->Faster(Tuning().PerKnifeSpeedIncreaseAmulet, seconds), hero->TagOf("Ability"));
        co_await Seconds(GetCooldown(has));
    }
    RoutineHandle resting;
};
COMPONENT(AbilityAmulet)
}  // namespace
