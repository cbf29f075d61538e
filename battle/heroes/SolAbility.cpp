#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/StraightXRay.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/settings/SolSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

namespace {
// Ability of Brother Sol (hero 2): a beam of light in the direction in which the hero walks. The ultimate adds a second
// beam in the opposite direction.
class SolAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Burning, Sooner, Slowing };  // improvements that the player can choose

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForTitanSizedAttack(); }
    float GetInitialDelay() const override { return settings.InitialDelay(); }

    struct BeamParams {
        float AngleOffset;  // degrees between the hero's heading and the beam
        float Duration;     // seconds
        bool HasSound;
    };

    // Only the main beam has a sound, so that it does not play twice.
    Routine Activate(Evolutions evolutions) override {
        constexpr float forwards = 0, backwards = 180;  // degrees
        const float duration = settings.BeamDuration();
        const BeamParams mainBeam{.AngleOffset = forwards, .Duration = GetDuration(duration), .HasSound = true};
        const BeamParams secondBeam{.AngleOffset = backwards, .Duration = duration, .HasSound = false};
        RunUntilHeroDies(RunBeam(mainBeam, evolutions));
        if (evolutions[Ultimate]) RunUntilHeroDies(RunBeam(secondBeam, evolutions));
        co_return;
    }

    Routine RunBeam(BeamParams params, Evolutions evolutions) {
        StraightXRay& beam = SpawnBeam(evolutions);
        ScopedHold beamHold = Pool::KeepSpawned(beam.Owner());
        beam.StartPausableBeam(MakeStrike(GetFullDamage()));
        if (!params.HasSound) beam.GetComponent<AudioSource>()->Stop();  // the template starts it
        for (float age = 0; age < params.Duration; age += Time::Delta()) {
            SetEffect(beam, GetEffect(age, evolutions));
            FollowHero(beam, age, params.AngleOffset);
            co_await NextStep();
        }
    }

    StraightXRay& SpawnBeam(const Evolutions& evolutions) const {
        const Template& beamTemplate = evolutions[Burning] ? settings.BurningBeam() : settings.NormalBeam();
        auto& beam = *Pool::Spawn<StraightXRay>(beamTemplate, World::GetScene());
        beam.Owner().Scale = Vec{1, 1} * GetSize();
        beam.Owner().Find("effEvo4")->SetActive(evolutions[Ultimate]);  // an additional glow
        beam.StrikeInterval = settings.StrikeInterval();
        return beam;
    }

    enum class Effect { None, Burns, Slows };

    // Returns the additional effect of a beam at a certain age. With both branches, the effects take turns.
    Effect GetEffect(float beamAge, const Evolutions& evolutions) const {
        if (evolutions[Burning] && evolutions[Slowing]) {
            const int phase = int(beamAge / settings.EffectChangeInterval());
            return phase % 2 == 0 ? Effect::Burns : Effect::Slows;
        }
        if (evolutions[Burning]) return Effect::Burns;
        return evolutions[Slowing] ? Effect::Slows : Effect::None;
    }

    // The template contains two pictures of the beam, `warm` and `cold`.
    void SetEffect(StraightXRay& beam, Effect effect) const {
        const bool isSlowing = effect == Effect::Slows;
        beam.Burn = effect == Effect::Burns ? settings.BurnDamageFactor() : NoBurn;
        beam.Slow =
            isSlowing ? MakeIcySlow(ObjectTag::Hero, settings.SlowdownFraction(), settings.SlowDuration()) : SlowData{};
        beam.Owner().Find("warm")->SetActive(!isSlowing);
        beam.Owner().Find("cold")->SetActive(isSlowing);
    }

    // Moves and turns the beam with the hero. A duration bonus only keeps the beam visible for longer. The beam does
    // not turn during this additional time.
    void FollowHero(StraightXRay& beam, float beamAge, float angleOffset) const {
        const bool isInBonusTime = beamAge >= settings.BeamDuration();
        beam.Owner().SetWorldPosition(GetProjectileOrigin());
        if (!isInBonusTime) beam.Owner().Rotation = hero->Heading.AngleDegrees() + angleOffset;
    }

    SolSettings settings;
};
using HeroGokuAbility = SolAbility;  // the name in template files
COMPONENT(HeroGokuAbility);
}  // namespace
