// Beams that follow nearby enemies, or rotate around the hero.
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
class AbilityXRay : public AbilityCycle {
public:
    const Template *straightXray = nullptr, *straightXrayBlue = nullptr;  // a single beam, normal and icy
    const Template *xray = nullptr, *xrayBlue = nullptr;  // the rotating beams of the ultimate, normal and icy
    float targetFindRadius = 8, iceFreezeChance = .3f, longer = 1.4f;
    FIELDS(straightXray, straightXrayBlue, xray, xrayBlue, targetFindRadius, iceFreezeChance, longer)

private:
    enum Branch { Icy, Longer, Pushing };

    Routine Activate(Evolutions evolutions) override {
        if (evolutions[Ultimate]) Turn(evolutions);
        else Shoot(evolutions);
        Sound::Play("SFX/X ray bắn", Owner());
        co_return;
    }

    void Shoot(const Evolutions& has) const {
        auto targets = FindShuffledTargets(targetFindRadius);
        for (size_t i = 0; i < size_t(Attributes.Number); i++) {
            auto& beam = *Pool::Spawn<StraightXRay>(has[Icy] ? *straightXrayBlue : *straightXray, World::GetScene());
            beam.Owner().SetWorldPosition(GetShotOrigin());
            beam.Owner().Scale = Vec{has[Longer] ? longer : 1, 1} * GetSize(1);
            Strike strike = Beam(MakeNonCriticalStrike(hero->Dmg * Attributes.Dmg), has);
            if (!MathExtension::RandomInRange(iceFreezeChance)) strike.Freeze = 0;
            beam.StartBeam(strike);
            beam.Follow(i < targets.size() ? targets[i] : nullptr, GetShotOrigin() + WorldRandom().NextPointInCircle());
        }
    }

    void Turn(const Evolutions& has) const {
        auto& ring = *Pool::Spawn<Knife>(has[Icy] ? *xrayBlue : *xray, hero->Owner());
        ring.Owner().Scale = Vec{1, 1} * (has[Longer] ? longer : 1) * GetSize(1);
        ring.Speed = Tuning().SpeedXray;
        ring.Set(*hero, [this, has] {
            Strike strike = Beam(MakeStrike(GetSkillDmg()), has);
            strike.FreezeChance = Tuning().RatioXray;
            return strike;
        });
        ring.SetNet(Attributes.Number);
        Pool::Release(ring.Owner(), GetDuration(Tuning().ExitXray));
    }

    Strike Beam(Strike strike, const Evolutions& has) const {
        strike.Freeze = has[Icy] ? Tuning().TimeIceXray : 0;
        strike.Force = has[Pushing] ? Tuning().ForceXray : 0;
        strike.Burn = Attributes.BurnDmgMul;
        return strike;
    }
};
COMPONENT(AbilityXRay)
}  // namespace
