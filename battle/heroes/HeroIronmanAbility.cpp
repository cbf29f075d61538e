#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/LockedTarget.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

namespace {
// Ability of Oskar Lens (hero 4): rays that follow nearby enemies and burn them.
class HeroIronmanAbility : public RepeatingAbility {
public:
    // A normal and a slowing ray, each one unit long.
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;
    const Template* effImpact = nullptr;
    FIELDS(bulletPrefab1, bulletPrefab2, effImpact)

private:
    enum Branch { Growing, Farther, Slowing };

    struct Ray {
        Ref<Human> Target;
        RoutineHandle Shining;
    };

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::MakeTitanSized(); }

    // Returns 0, so that the ability looks for new targets in each update.
    float GetActivationInterval(const Evolutions&) const override { return 0; }
    bool ShouldActivate() override { return FindNextTarget(); }
    Routine Activate(Evolutions) override {
        Human* target = FindNextTarget();
        Ray& ray = rays.emplace_back(target);
        Run(ray.Shining, RunRay(target), hero->GetLifetimeTag());
        co_return;
    }

    // Returns the nearest fighter that has no ray yet. Returns nullptr if there is none or all rays are in use.
    Human* FindNextTarget() {
        std::erase_if(rays, [](const Ray& ray) { return !ray.Shining.IsRunning(); });
        bool isUltimate = GetUnlockedEvolutions(Entity->Index)[Ultimate];
        size_t maxRayCount = isUltimate ? size_t(Tuning().IronmanMaxTargetNumber) : 1;
        if (rays.size() >= maxRayCount) return nullptr;
        auto hasNoRay = [this](const Human& fighter) {
            return std::ranges::none_of(rays, [&](const Ray& ray) { return ray.Target == &fighter; });
        };
        return FindNearestFighter(hero->Position(), Tuning().IronmanFindRadius, hasNoRay);
    }

    bool IsInRange(const Human* target) const {
        bool hasLongRange = GetUnlockedEvolutions(Entity->Index)[Farther];
        float rangeFactor = hasLongRange ? Tuning().IronmanFindRadiusMul : 1;
        return CanKeepTarget(*hero, target, Tuning().IronmanFindRadius * rangeFactor);
    }

    Routine RunRay(Ref<Human> target) {
        bool slowsTarget = GetUnlockedEvolutions(Entity->Index)[Slowing];
        Object& ray = Pool::Spawn(slowsTarget ? *bulletPrefab2 : *bulletPrefab1, World::GetScene());
        Hold rayHold = Pool::KeepSpawned(ray);
        RoutineHandle damageRoutine;
        RunAbilityRoutine(damageRoutine, DamageRepeatedly(target, &ray));
        Hold damageHold([damageRoutine] { damageRoutine.Kill(); });  // ends the damage together with the ray
        while (IsInRange(target)) {
            Vec toTarget = target->Position() - GetProjectileOrigin();
            ray.SetWorldPosition(GetProjectileOrigin());
            ray.Rotation = toTarget.AngleDegrees();
            ray.Scale.X = toTarget.Length();
            co_await NextStep();
        }
    }

    // Damages the target. Pauses together with the hero's abilities, for example while a boss is announced.
    Routine DamageRepeatedly(Ref<Human> target, Object* ray) {
        float strength = 1;    // multiplies the damage and the width of the ray
        float nextHitAge = 0;  // age of the ray at the next hit, in seconds
        for (float age = 0; IsInRange(target); age += Time::Delta()) {
            Evolutions evolutions = GetUnlockedEvolutions(Entity->Index);
            ray->Scale.Y = strength * GetActiveTitanModifiers().SizeFactor;
            if (evolutions[Growing]) strength = GetIncreasedStrength(strength);
            if (age >= nextHitAge) {
                nextHitAge += Tuning().StepDmgIronMan;
                HitTarget(*target, strength, evolutions);
            }
            co_await NextStep();
        }
    }

    // Returns the strength after one simulation step.
    static float GetIncreasedStrength(float strength) {
        float growthFactor = 1 + Tuning().IronmanScaleStepPerSecondEvolution1 * Time::Delta();
        return std::min(strength * growthFactor, Tuning().IronmanMaxScaleEvolution1);
    }

    void HitTarget(const Human& target, float strength, const Evolutions& evolutions) const {
        auto& config = Tuning();
        Strike strike = MakeStrike(GetBaseDmg() * strength);
        if (evolutions[Slowing])
            strike.Slow = {.Agent = ObjectTag::IceSlow,
                           .Percent = config.IronmanSlowPercentMul,
                           .Duration = config.IronmanSlowDuration,
                           .IsColor = true};
        Pool::Spawn(*effImpact, World::GetScene()).SetWorldPosition(target.Position());
        strike.ApplyTo(*target.clHit, GetProjectileOrigin());
    }

    std::vector<Ray> rays;
};
COMPONENT(HeroIronmanAbility);
}  // namespace
