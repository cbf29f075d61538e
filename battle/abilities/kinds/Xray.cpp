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
    float targetFindRadius = 8, iceFreezeChance = .3f, longBeamFactor = 1.4f;
    FIELDS(straightXray, straightXrayBlue, xray, xrayBlue, targetFindRadius, iceFreezeChance, longBeamFactor)

private:
    enum Branch { Icy, Longer, Pushing };
    using BeamRing = Knife;  // a Knife is a ring of any objects that circle a fighter

    Routine Activate(Evolutions evolutions) override {
        if (evolutions[Ultimate]) SpawnRotatingBeams(evolutions);
        else ShootBeams(evolutions);
        Sound::Play("laser", Owner());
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
        const Template& prefab = evolutions[Icy] ? *straightXrayBlue : *straightXray;
        auto& beam = *Pool::Spawn<StraightXRay>(prefab, World::GetScene());
        beam.Owner().SetWorldPosition(GetProjectileOrigin());
        beam.Owner().Scale = Vec{GetLengthFactor(evolutions), 1} * GetSize();
        beam.StartBeam(CreateSingleBeamStrike(evolutions));
        const Point randomPosition = GetProjectileOrigin() + GetGameplayRandomStream().NextPointInUnitCircle();
        beam.Follow(target, randomPosition);
    }

    // Only some of the icy beams freeze their targets.
    Strike CreateSingleBeamStrike(const Evolutions& evolutions) const {
        const bool canFreeze = MathExtension::RollChance(iceFreezeChance);
        Strike strike = AddPushAndBurn(MakeNonCriticalStrike(hero->Dmg * Attributes.Dmg), evolutions);
        strike.Freeze = canFreeze ? GetFreezeDuration(evolutions) : 0;
        return strike;
    }

    void SpawnRotatingBeams(const Evolutions& evolutions) const {
        const Template& prefab = evolutions[Icy] ? *xrayBlue : *xray;
        BeamRing& beams = *Pool::Spawn<BeamRing>(prefab, hero->Owner());
        beams.Owner().Scale = Vec{1, 1} * (GetLengthFactor(evolutions) * GetSize());
        beams.Speed = Tuning().SpeedXray;
        beams.SetAttackerAndStrike(*hero, [this, evolutions] { return CreateRotatingBeamStrike(evolutions); });
        beams.SetBladeCount(Attributes.Number);
        Pool::ReleaseAfter(beams.Owner(), GetDuration(Tuning().ExitXray));
    }

    Strike CreateRotatingBeamStrike(const Evolutions& evolutions) const {
        Strike strike = AddPushAndBurn(MakeStrike(GetAbilityDamage()), evolutions);
        strike.Freeze = GetFreezeDuration(evolutions);
        strike.FreezeChance = Tuning().RatioXray;
        return strike;
    }

    float GetLengthFactor(const Evolutions& evolutions) const { return evolutions[Longer] ? longBeamFactor : 1; }

    Strike AddPushAndBurn(Strike strike, const Evolutions& evolutions) const {
        strike.Force = evolutions[Pushing] ? Tuning().ForceXray : 0;
        strike.Burn = Attributes.BurnDmgMul;
        return strike;
    }

    // Returns the time in seconds for which a beam freezes its targets.
    static float GetFreezeDuration(const Evolutions& evolutions) { return evolutions[Icy] ? Tuning().TimeIceXray : 0; }
};
COMPONENT(AbilityXRay);
}  // namespace
