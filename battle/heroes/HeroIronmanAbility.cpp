// Ability of Oskar Lens (hero 4): rays that follow nearby enemies and burn them.
#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/LockedTarget.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

namespace {
class HeroIronmanAbility : public AbilityCycle {
public:
    const Template *bulletPrefab1 = nullptr,
                   *bulletPrefab2 = nullptr;  // a normal and a slowing ray, each one unit long
    const Template* effImpact = nullptr;
    FIELDS(bulletPrefab1, bulletPrefab2, effImpact)

private:
    enum Branch { Growing, Farther, Slowing };

    struct Ray {
        Ref<Human> Target;
        RoutineHandle Shining;
    };

    TitanForm GetTitanForm() const override { return TitanForm::Giant(); }

    // Looks for new targets in each step.
    float GetInterval(const Evolutions&) const override { return 0; }
    bool ShouldActivate() override { return FindNext(); }
    Routine Activate(Evolutions) override {
        Human* who = FindNext();
        Run(rays.emplace_back(who).Shining, Shine(who), hero->GetLifeTag());
        co_return;
    }

    // Returns the nearest fighter without a ray, or nullptr if the hero has no ray left.
    Human* FindNext() {
        std::erase_if(rays, [](const Ray& ray) { return !ray.Shining.IsRunning(); });
        bool isUltimate = GetEvolutions(Entity->Index)[Ultimate];
        size_t most = isUltimate ? size_t(Tuning().IronmanMaxTargetNumber) : 1;
        if (rays.size() >= most) return nullptr;
        return FindNearestFighter(hero->Position(), Tuning().IronmanFindRadius, [this](const Human& one) {
            return std::ranges::none_of(rays, [&](const Ray& ray) { return ray.Target == &one; });
        });
    }

    bool IsInReach(const Human* who) const {
        bool isFar = GetEvolutions(Entity->Index)[Farther];
        float reach = Tuning().IronmanFindRadius * (isFar ? Tuning().IronmanFindRadiusMul : 1);
        return CanKeepTarget(*hero, who, reach);
    }

    Routine Shine(Ref<Human> who) {
        bool looksCold = GetEvolutions(Entity->Index)[Slowing];
        Object& ray = Pool::Spawn(looksCold ? *bulletPrefab2 : *bulletPrefab1, World::GetScene());
        Hold shown = Pool::ReleaseWithHold(ray);
        RoutineHandle burning;
        RunPausedWithHero(burning, Burn(who, &ray));
        Hold end([burning] { burning.Kill(); });
        for (; IsInReach(who); co_await NextStep()) {
            Vec way = who->Position() - GetShotOrigin();
            ray.SetWorldPosition(GetShotOrigin());
            ray.Rotation = way.AngleDegrees();
            ray.Scale.X = way.Length();
        }
    }

    // Damages the target. Pauses together with the hero's abilities, for example while a boss is announced.
    Routine Burn(Ref<Human> who, Object* ray) {
        auto& t = Tuning();
        for (float heat = 1, age = 0, next = 0; IsInReach(who); age += Time::Delta()) {
            Evolutions has = GetEvolutions(Entity->Index);
            ray->Scale.Y = heat * GetCurrentForm().Size;
            if (has[Growing])
                heat = std::min(heat * (1 + t.IronmanScaleStepPerSecondEvolution1 * Time::Delta()),
                                t.IronmanMaxScaleEvolution1);
            if (age >= next) {
                next += t.StepDmgIronMan;
                Scorch(*who, heat, has);
            }
            co_await NextStep();
        }
    }

    void Scorch(const Human& who, float heat, const Evolutions& has) const {
        auto& t = Tuning();
        Strike strike = MakeStrike(GetBaseDmg() * heat);
        if (has[Slowing])
            strike.Slow = {.Agent = ObjectTag::IceSlow,
                           .Percent = t.IronmanSlowPercentMul,
                           .Duration = t.IronmanSlowDuration,
                           .IsColor = true};
        Pool::Spawn(*effImpact, World::GetScene()).SetWorldPosition(who.Position());
        strike.ApplyTo(*who.clHit, GetShotOrigin());
    }

    std::vector<Ray> rays;
};
COMPONENT(HeroIronmanAbility)
}  // namespace
