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
// Beams of two kinds: single beams, which follow nearby enemies, and those of the ultimate, which rotate around the
// hero.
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

    // Fires each beam at a different enemy. If there are fewer enemies than beams, the last beams have no target.
    void FireSingleBeams(const Evolutions& evolutions) const {
        const std::vector<Ref<Collider>> targets = FindTargetsInRandomOrder(settings.SingleBeamRange());
        for (size_t i = 0; i < size_t(Attributes.Number); i++)
            FireSingleBeam(i < targets.size() ? targets[i] : nullptr, evolutions);
    }

    // A beam without a target points in a random direction.
    void FireSingleBeam(Ref<Collider> target, const Evolutions& evolutions) const {
        auto& beam = *Pool::Spawn<StraightXRay>(settings.SingleBeam(evolutions[Icy]), World::GetScene());
        beam.Owner().SetWorldPosition(GetProjectileOrigin());
        beam.Owner().Scale = Vec{GetLengthFactor(evolutions), 1} * GetSize();
        beam.StartBeam(CreateSingleBeamStrike(evolutions));
        const Point randomPosition = GetProjectileOrigin() + GetGameplayRandomStream().NextPointInUnitCircle();
        beam.Follow(target, randomPosition);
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

    // An icy beam either freezes all its targets or none, so the chance is rolled once for each beam. The damage bonus
    // of equipment only applies to rotating beams, so GetDamageWithoutBoosts() would be wrong here.
    Strike CreateSingleBeamStrike(const Evolutions& evolutions) const {
        const bool canFreeze = MathExtension::RollChance(settings.SingleBeamFreezeChance());
        Strike strike = AddPushAndBurn(MakeNonCriticalStrike(hero->Dmg * Attributes.Dmg), evolutions);
        strike.Freeze = evolutions[Icy] && canFreeze ? settings.FreezeDuration() : 0;
        return strike;
    }

    // Rotating beams hit the same targets again and again, so the chance to freeze is rolled for each hit.
    Strike CreateRotatingBeamStrike(const Evolutions& evolutions) const {
        Strike strike = AddPushAndBurn(MakeStrike(GetDamageWithoutBoosts()), evolutions);
        strike.Freeze = evolutions[Icy] ? settings.FreezeDuration() : 0;
        strike.FreezeChance = settings.RotatingBeamFreezeChance();
        return strike;
    }

    Strike AddPushAndBurn(Strike strike, const Evolutions& evolutions) const {
        strike.Force = evolutions[Pushing] ? settings.PushForce() : 0;
        strike.Burn = Attributes.BurnDmgMul;  // only with a bonus from equipment
        return strike;
    }

    XraySettings settings;
};
COMPONENT(AbilityXRay);
}  // namespace
