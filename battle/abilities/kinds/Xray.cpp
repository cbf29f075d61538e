#include "battle/abilities/AbstractAbility.h"
#include "battle/abilities/kinds/settings/XraySettings.h"
#include "battle/attacks/RotatingRing.h"
#include "battle/attacks/StraightXRay.h"
#include "battle/fighters/Hero.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"

namespace {
// Beams that follow nearby enemies. Beams of the ultimate rotate around the hero instead.
class AbilityXRay : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Icy, Longer, Pushing };  // improvements that the player can choose

    Routine Activate(Evolutions evolutions) override {
        if (evolutions[Ultimate]) SpawnRotatingBeams(evolutions);
        else FireSingleBeams(evolutions);
        Sound::Play("laser", Owner());
        co_return;
    }

    // Fires each beam at a different enemy. Beams without an enemy point in random directions.
    void FireSingleBeams(const Evolutions& evolutions) const {
        const std::vector<Ref<Collider>> targets = FindTargetsInRandomOrder(settings.SingleBeamRange());
        for (size_t i = 0; i < size_t(Attributes.Number); i++) {
            const Ref<Collider> target = i < targets.size() ? targets[i] : nullptr;
            auto& beam = *Pool::Spawn<StraightXRay>(settings.SingleBeam(evolutions[Icy]), World::GetScene());
            beam.Owner().SetWorldPosition(GetProjectileOrigin());
            beam.Owner().Scale = Vec{GetLengthFactor(evolutions), 1} * GetSize();
            beam.StartBeam(CreateSingleBeamStrike(evolutions));
            const Point randomPosition = GetProjectileOrigin() + GetGameplayRandomStream().NextPointInUnitCircle();
            beam.Follow(target, randomPosition);
        }
    }

    void SpawnRotatingBeams(const Evolutions& evolutions) const {
        auto& beams = *Pool::Spawn<RotatingRing>(settings.RotatingBeams(evolutions[Icy]), hero->Owner());
        beams.Owner().Scale = Vec{1, 1} * (GetLengthFactor(evolutions) * GetSize());
        beams.Speed = settings.RotationSpeed();
        beams.SetAttackerAndStrike(*hero, [this, evolutions] { return CreateRotatingBeamStrike(evolutions); });
        beams.SetPartCount(Attributes.Number);
        Pool::ReleaseAfter(beams.Owner(), GetDuration(settings.RotationDuration()));
    }

    float GetLengthFactor(const Evolutions& evolutions) const {
        return evolutions[Longer] ? settings.LongBeamFactor() : 1;
    }

    // An icy beam either freezes all its targets or none. The damage bonus of equipment does not apply.
    Strike CreateSingleBeamStrike(const Evolutions& evolutions) const {
        const bool freezesTargets = MathExtension::RollChance(settings.SingleBeamFreezeChance()) && evolutions[Icy];
        Strike strike = MakeNonCriticalStrike(hero->Dmg * Attributes.Dmg);
        strike.Freeze = freezesTargets ? settings.FreezeDuration() : 0;
        strike.Force = evolutions[Pushing] ? settings.PushForce() : 0;
        strike.Burn = Attributes.BurnDmgMul;
        return strike;
    }

    // Icy beams decide for each hit whether they freeze the target.
    Strike CreateRotatingBeamStrike(const Evolutions& evolutions) const {
        Strike strike = MakeStrike(GetAbilityDamage());
        strike.Freeze = evolutions[Icy] ? settings.FreezeDuration() : 0;
        strike.FreezeChance = settings.RotatingBeamFreezeChance();
        strike.Force = evolutions[Pushing] ? settings.PushForce() : 0;
        strike.Burn = Attributes.BurnDmgMul;
        return strike;
    }

    XraySettings settings;
};
COMPONENT(AbilityXRay);
}  // namespace
