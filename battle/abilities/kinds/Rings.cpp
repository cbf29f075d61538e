// Lights that circle the hero, and the bubble around him.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Knife.h"
#include "battle/attacks/Shield.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
// Surrounds the hero with circling lights, a shield, or a bubble that answers a hit. The lights
// and the shield come in cycles, with Act doing the work and Rest giving the pause. The amulet has
// no cycle: the event before a hit starts Protect, and the handle of that routine also serves as
// its cooldown. Shield and amulet keep the handles of their boosts, so that a new boost replaces
// the old one.
class AbilityWisp : public AbilityCycle {
public:
    const Template *normalWisp = nullptr, *ultiWisp = nullptr;
    float evol3_Burn = .2f;
    // The ultimate's course: they circle, come in, and go out in a spiral.
    float ultimate_WaitForReleaseWisp = 4, ultimate_TimeRecallWisp = 1, ultimate_TimeReleaseWisp = 3;
    float ultimate_ReleaseIncreSpeedPerSecond = 2, ultimate_SpeedRotateRelease = 3;
    FIELDS(normalWisp, ultiWisp, evol3_Burn, ultimate_WaitForReleaseWisp, ultimate_TimeRecallWisp,
           ultimate_TimeReleaseWisp, ultimate_ReleaseIncreSpeedPerSecond, ultimate_SpeedRotateRelease)

private:
    Routine Act(Evolutions has) override {
        if (has[3]) co_await Release(has);
        else Turn(has);
    }
    // The ultimate needs no rest, because Act itself waits for Release, which takes 4 + 1 + 3 = 8
    // seconds by default. Turn returns at once and leaves its ring to the pool's timer.
    float Rest(const Evolutions& has) const override { return has[3] ? 0 : GetCooldown(has); }

    void Turn(const Evolutions& has) {
        auto& t = Tuning();
        Knife& ring = Ring(*normalWisp, has);
        ring.Owner().Scale = Vec{1, 1} * GetSize(has[0] ? t.ScaleWisp : 1);
        ring.Speed = t.SpeedWisp * (has[1] ? t.IncreaseSpeedWisp : 1);
        Pool::GiveBack(ring.Owner(), GetDuration(t.ExitWisp));
    }

    Routine Release(Evolutions has) {
        Knife& ring = Ring(*ultiWisp, has);
        ring.Speed = Tuning().SpeedWisp;
        co_await Seconds(ultimate_WaitForReleaseWisp);
        // `part` climbs from 0 towards 1, so the ring draws in gradually: halfway through, Farther
        // is -.4 times radiusVisual. It is computed from the time since `start`, so the frame rate
        // does not change the pace.
        for (double start = Time::Now(), part; (part = (Time::Now() - start) / ultimate_TimeRecallWisp) < 1;
             co_await NextStep())
            ring.Farther = -.8f * ring.radiusVisual * float(part);
        ring.Speed = ultimate_SpeedRotateRelease;
        for (double start = Time::Now(); Time::Now() - start < ultimate_TimeReleaseWisp; co_await NextStep())
            ring.Spiral += ultimate_ReleaseIncreSpeedPerSecond * Time::Delta();
        Pool::GiveBack(ring.Owner());
    }

    // Lights have no critical hits.
    Knife& Ring(const Template& looks, const Evolutions& has) {
        auto& ring = *Pool::Spawn<Knife>(looks, hero->Owner());
        // The ring gets a function, not a finished strike: each call reads the damage and force of
        // that moment, while `burn` is fixed when the ring is spawned. The function holds `this`,
        // so the ability must still exist whenever it is called.
        ring.Set(*hero, [this, burn = has[2] ? evol3_Burn : 0] {
            Strike strike = StrikeOf(GetBaseDmg());
            strike.Damage.RateCrit = 0;
            strike.Force = Attributes.ForceValue;
            strike.Burn = burn;
            return strike;
        });
        ring.SetNet(Attributes.Number);
        return ring;
    }
};
COMPONENT(AbilityWisp)

class AbilityShield : public AbilityCycle {
    Routine Act(Evolutions has) override {
        float seconds = GetDuration(has[1] ? Tuning().PerDurationIncreaseLightShield : 1);
        hero->CreateShield(Attributes.Shield, seconds, has[2]);
        if (has[0]) {
            // Ends the earlier boost first, so that two from this ability do not overlap. The
            // handle is a field because it is needed again in the next Act.
            faster.Kill();
            faster = RunWithHero(hero->Faster(Tuning().PerSpeedIncreaseGiantization, GetDuration(1)));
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
public:
    const Template *shieldPrefab = nullptr, *amuletShieldPrb = nullptr;  // the bubble; what keeps enemies out
    FIELDS(shieldPrefab, amuletShieldPrb)

private:
    void OnWake() override { Listen(On::BeforeHitHero, &AbilityAmulet::OnBeforeHit); }

    void OnBeforeHit(const HeroHitData& hit) {
        if (&hit.Who != hero) return;
        // `resting` runs until Protect has waited out the cooldown, so hits in between call up no
        // new bubble. Starting it before the shield check lets a bubble that is set up by then
        // take part in this same hit.
        if (!resting.IsRunning()) resting = RunWithHero(Protect());
        if (shield) hit.Damage.Value = shield->Hit(hit.Damage.Value);
    }

    Routine Protect() {
        Evolutions has = EvolutionsOf(Entity->Index);
        // The bubble is kept and reused, and Set renews its strength: 200 MaxHp with a Shield of
        // .5 gives 100.
        if (!shield) shield = Pool::Spawn<Shield>(*shieldPrefab, *hero->content);
        shield->Set(*hero, hero->MaxHp * Attributes.Shield, GetDuration(1), false);
        hero->CreateAmulet();
        if (has[0]) {
            Object& ward = Pool::Spawn(*amuletShieldPrb, World::Scene());
            ward.SetWorldPosition(hero->Position());
            Pool::GiveBack(ward, Tuning().TimeShieldAmulet);
        }
        excited.Kill();
        excited = RunWithHero(Excited(has));
        co_await Seconds(GetCooldown(has));
    }

    Routine Excited(Evolutions has) {
        auto& t = Tuning();
        // The Hold needs a name. As an unnamed result it would be destroyed at the end of this
        // statement instead of living through the wait below.
        Hold whirling = hero->RotateSpeed.Add(has[2] ? t.PerSpeedIncreaseAmulet * hero->Entity->RotateSpeed : 0);
        if (has[1]) co_await hero->Faster(t.PerKnifeSpeedIncreaseAmulet, t.TimeShieldAmulet);
        else co_await Seconds(t.TimeShieldAmulet);
    }

    Ref<Shield> shield;
    RoutineHandle resting, excited;
};
COMPONENT(AbilityAmulet)
}  // namespace
