#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Knife.h"
#include "battle/attacks/StraightXRay.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// Beams that follow nearby enemies, or rotate around the hero.
class AbilityXRay : public RepeatingAbility {
public:
    const Template *straightXray = nullptr, *straightXrayBlue = nullptr;  // a single beam, normal and icy
    const Template *xray = nullptr, *xrayBlue = nullptr;  // the rotating beams of the ultimate, normal and icy
    float targetFindRadius = 8, iceFreezeChance = .3f, longer = 1.4f;
    FIELDS(straightXray, straightXrayBlue, xray, xrayBlue, targetFindRadius, iceFreezeChance, longer)

private:
    enum Branch { Icy, Longer, Pushing };

    Routine Activate(Evolutions evolutions) override {
        constexpr const char* shootSound = "SFX/X ray bắn";
        if (evolutions[Ultimate]) SpawnRing(evolutions);
        else ShootBeams(evolutions);
        Sound::Play(shootSound, Owner());
        co_return;
    }

    void ShootBeams(const Evolutions& evolutions) const {
        std::vector<Ref<Collider>> targets = FindTargetsInRandomOrder(targetFindRadius);
        for (size_t i = 0; i < size_t(Attributes.Number); i++) {
            Ref<Collider> target = i < targets.size() ? targets[i] : nullptr;
            ShootBeam(target, evolutions);
        }
    }

    // Shoots in a random direction if `target` is nullptr.
    void ShootBeam(Ref<Collider> target, const Evolutions& evolutions) const {
        auto& beam = *Pool::Spawn<StraightXRay>(evolutions[Icy] ? *straightXrayBlue : *straightXray, World::GetScene());
        float lengthFactor = evolutions[Longer] ? longer : 1;
        beam.Owner().SetWorldPosition(GetProjectileOrigin());
        beam.Owner().Scale = Vec{lengthFactor, 1} * GetSize();
        Strike strike = AddEffects(MakeNonCriticalStrike(hero->Dmg * Attributes.Dmg), evolutions);
        bool canFreeze = MathExtension::RollChance(iceFreezeChance);
        if (!canFreeze) strike.Freeze = 0;
        beam.StartBeam(strike);
        Point randomPosition = GetProjectileOrigin() + GetGameplayRandom().NextPointInUnitCircle();
        beam.Follow(target, randomPosition);
    }

    void SpawnRing(const Evolutions& evolutions) const {
        auto& ring = *Pool::Spawn<Knife>(evolutions[Icy] ? *xrayBlue : *xray, hero->Owner());
        float lengthFactor = evolutions[Longer] ? longer : 1;
        ring.Owner().Scale = Vec{1, 1} * lengthFactor * GetSize();
        ring.Speed = Tuning().SpeedXray;
        ring.SetAttack(*hero, [this, evolutions] {
            Strike strike = AddEffects(MakeStrike(GetAbilityDamage()), evolutions);
            strike.FreezeChance = Tuning().RatioXray;
            return strike;
        });
        ring.SetBladeCount(Attributes.Number);
        Pool::ReleaseAfter(ring.Owner(), GetDuration(Tuning().ExitXray));
    }

    Strike AddEffects(Strike strike, const Evolutions& evolutions) const {
        strike.Freeze = evolutions[Icy] ? Tuning().TimeIceXray : 0;
        strike.Force = evolutions[Pushing] ? Tuning().ForceXray : 0;
        strike.Burn = Attributes.BurnDmgMul;
        return strike;
    }
};
COMPONENT(AbilityXRay);
}  // namespace
