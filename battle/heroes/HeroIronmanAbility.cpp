#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/AttackAppearance.h"
#include "battle/fight/Repetition.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/LockedTarget.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

namespace {
// Ability of Oskar Lens (hero 4, working title Ironman): rays that follow nearby enemies and damage them repeatedly.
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

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForTitanSizedAttack(); }

    // Returns 0, so that the ability looks for new targets in each update.
    float GetActivationInterval(const Evolutions&) const override { return 0; }
    bool ShouldActivate() override {
        RemoveEndedRays();
        return int(rays.size()) < GetMaxRayCount() && FindTargetWithoutRay();
    }
    Routine Activate(Evolutions) override {
        Human* target = FindTargetWithoutRay();
        Ray& ray = rays.emplace_back(target);
        Run(ray.Shining, RunRay(target), hero->GetLifetimeRoutineTag());
        co_return;
    }

    void RemoveEndedRays() {
        std::erase_if(rays, [](const Ray& ray) { return !ray.Shining.IsRunning(); });
    }

    int GetMaxRayCount() const {
        const bool isUltimate = GetUnlockedEvolutions(Entity->Index)[Ultimate];
        return isUltimate ? Tuning().IronmanMaxTargetNumber : 1;
    }

    // Returns the nearest fighter that has no ray yet, or nullptr if there is none.
    Human* FindTargetWithoutRay() const {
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

    // Keeps a ray between the hero and the target until the target dies or is out of range. A second routine damages
    // the target, because the damage pauses together with the hero's abilities, for example while a boss is announced.
    Routine RunRay(Ref<Human> target) {
        const bool slowsTarget = GetUnlockedEvolutions(Entity->Index)[Slowing];
        const Template& rayPrefab = slowsTarget ? *bulletPrefab2 : *bulletPrefab1;
        Object& ray = Pool::Spawn(rayPrefab, World::GetScene());
        ScopedHold rayHold = Pool::KeepSpawned(ray);
        ShowAttacker(ray, hero);
        ScopedHold damageHold = StartStoppableAbilityRoutine(DamageRepeatedly(target, &ray));
        while (IsInRange(target)) {
            const Vec toTarget = target->Position() - GetProjectileOrigin();
            ray.SetWorldPosition(GetProjectileOrigin());
            ray.Rotation = toTarget.AngleDegrees();
            ray.Scale.X = toTarget.Length();
            co_await NextStep();
        }
    }

    // A ray with the branch `Growing` becomes stronger and wider.
    Routine DamageRepeatedly(Ref<Human> target, Object* ray) {
        float strength = 1;
        Repetition hit(Tuning().StepDmgIronMan);
        for (float age = 0; IsInRange(target); age += Time::Delta()) {
            const Evolutions evolutions = GetUnlockedEvolutions(Entity->Index);
            ray->Scale.Y = strength * GetSizeFactorInTitanForm();
            if (evolutions[Growing]) strength = IncreaseStrength(strength, Time::Delta());
            if (hit.StartNextIfDue(age)) HitTarget(*target, strength, evolutions);
            co_await NextStep();
        }
    }

    // Returns the strength that a growing ray has after `duration` seconds.
    static float IncreaseStrength(float strength, float duration) {
        const float growth = Tuning().IronmanScaleStepPerSecondEvolution1 * duration;
        return std::min(strength * (1 + growth), Tuning().IronmanMaxScaleEvolution1);
    }

    void HitTarget(const Human& target, float strength, const Evolutions& evolutions) const {
        Strike strike = MakeStrike(GetBaseDmg() * strength);
        if (evolutions[Slowing])
            strike.Slow = MakeIcySlow(ObjectTag::IceSlow, Tuning().IronmanSlowPercentMul, Tuning().IronmanSlowDuration);
        Pool::Spawn(*effImpact, World::GetScene()).SetWorldPosition(target.Position());
        strike.ApplyTo(*target.clHit, GetProjectileOrigin());
    }

    std::vector<Ray> rays;
};
COMPONENT(HeroIronmanAbility);
}  // namespace
