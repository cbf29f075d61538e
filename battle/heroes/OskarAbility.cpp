#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/AttackAppearance.h"
#include "battle/fight/Repetition.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/LockedTarget.h"
#include "battle/heroes/settings/OskarSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

namespace {
// Ability of Oskar Lens (hero 4): a ray that follows a nearby enemy and damages it repeatedly. With the ultimate, the
// hero has several rays, each with its own target.
//
// Each ray has two routines: FollowTargetWithRay() keeps it between the hero and the target, and GrowAndDamageTarget()
// damages the target. Only the second one pauses with the hero's abilities, for example while a boss is announced.
class OskarAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Growing, Farther, Slowing };  // improvements that the player can choose

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForTitanSizedAttack(); }

    // Returns 0, so that the ability looks for new targets in each update.
    float GetActivationInterval(const Evolutions&) const override { return 0; }

    bool ShouldActivate() override {
        RemoveEndedRays();
        const size_t maxRayCount = HasUltimate() ? size_t(settings.UltimateRayCount()) : 1;
        return rays.size() < maxRayCount && FindTargetWithoutRay();
    }

    Routine Activate(Evolutions) override {
        if (Human* target = FindTargetWithoutRay()) {
            ActiveRay& ray = rays.emplace_back(target);
            Run(ray.Shining, FollowTargetWithRay(target), hero->GetLifetimeRoutineTag());
        }
        co_return;
    }

    void RemoveEndedRays() {
        std::erase_if(rays, [](const ActiveRay& ray) { return !ray.Shining.IsRunning(); });
    }

    // Returns the nearest fighter that has no ray yet, or nullptr if there is none.
    Human* FindTargetWithoutRay() const {
        auto hasNoRay = [this](const Human& fighter) {
            return std::ranges::none_of(rays, [&](const ActiveRay& ray) { return ray.Target == &fighter; });
        };
        return FindNearestFighter(hero->Position(), settings.Range(), hasNoRay);
    }

    // The ray ends when the target dies or is out of range.
    Routine FollowTargetWithRay(Ref<Human> target) {
        const bool slowsTarget = GetUnlockedEvolutions()[Slowing];
        Object& ray = Pool::Spawn(slowsTarget ? settings.SlowingRay() : settings.NormalRay(), World::GetScene());
        ScopedHold rayHold = Pool::KeepSpawned(ray);
        ShowAttacker(ray, hero);
        ScopedHold damageHold = StartStoppableAbilityRoutine(GrowAndDamageTarget(&ray, target));
        while (IsInRange(target)) {
            const Vec toTarget = target->Position() - GetProjectileOrigin();
            ray.SetWorldPosition(GetProjectileOrigin());
            ray.Rotation = toTarget.AngleDegrees();
            ray.Scale.X = toTarget.Length();  // the template is one unit long
            co_await NextStep();
        }
    }

    bool IsInRange(const Human* target) const {
        const float rangeFactor = GetUnlockedEvolutions()[Farther] ? settings.LongRangeFactor() : 1;
        return CanKeepTarget(*hero, target, settings.Range() * rangeFactor);
    }

    // With the branch `Growing`, the ray becomes wider and stronger.
    Routine GrowAndDamageTarget(Object* ray, Ref<Human> target) {
        float strength = 1;
        Repetition hit(settings.HitInterval());
        for (float age = 0; IsInRange(target); age += Time::Delta()) {
            const Evolutions evolutions = GetUnlockedEvolutions();
            ray->Scale.Y = strength * GetSizeFactorInTitanForm();
            if (evolutions[Growing]) {
                const float growth = settings.GrowthPerSecond() * Time::Delta();
                strength = std::min(strength * (1 + growth), settings.MaxStrength());
            }
            if (hit.StartNextIfDue(age)) HitTarget(*target, strength, evolutions);
            co_await NextStep();
        }
    }

    void HitTarget(const Human& target, float strength, const Evolutions& evolutions) const {
        Strike strike = MakeStrike(GetFullDamage() * strength);
        if (evolutions[Slowing])
            strike.Slow = MakeIcySlow(ObjectTag::IceSlow, settings.SlowdownFraction(), settings.SlowDuration());
        Pool::Spawn(settings.Impact(), World::GetScene()).SetWorldPosition(target.Position());
        strike.ApplyTo(*target.clHit, GetProjectileOrigin());
    }

    struct ActiveRay {
        Ref<Human> Target;
        RoutineHandle Shining;
    };
    std::vector<ActiveRay> rays;
    OskarSettings settings;
};
using HeroIronmanAbility = OskarAbility;  // the name in template files
COMPONENT(HeroIronmanAbility);
}  // namespace
