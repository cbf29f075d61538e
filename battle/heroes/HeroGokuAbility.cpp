#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/StraightXRay.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

namespace {
// Ability of Brother Sol (hero 2, working title Goku): a beam of light in the direction in which the hero walks.
class HeroGokuAbility : public RepeatingAbility {
public:
    // The normal and the burning beam. Their child object `cold` replaces `warm` while the beam slows enemies.
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;
    FIELDS(bulletPrefab1, bulletPrefab2)

private:
    enum Branch { Burning, Sooner, Slowing };

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForTitanSizedAttack(); }
    float GetInitialDelay() const override { return Tuning().GokuDelayKamehameha; }

    struct BeamParams {
        float AngleOffset;     // degrees between the hero's heading and the beam
        float Duration;        // seconds
        bool IsMuted = false;  // true for the second beam, so that the sound does not play twice
    };

    Routine Activate(Evolutions evolutions) override {
        constexpr float forwards = 0, backwards = 180;  // degrees
        const float duration = Tuning().GokuKamehamehaDuration;
        const BeamParams mainBeam{.AngleOffset = forwards, .Duration = GetDuration(duration)};
        const BeamParams secondBeam{.AngleOffset = backwards, .Duration = duration, .IsMuted = true};
        RunUntilHeroDies(RunBeam(mainBeam, evolutions));
        if (evolutions[Ultimate]) RunUntilHeroDies(RunBeam(secondBeam, evolutions));
        co_return;
    }

    Routine RunBeam(BeamParams params, Evolutions evolutions) {
        StraightXRay& beam = SpawnBeam(evolutions);
        ScopedHold beamHold = Pool::KeepSpawned(beam.Owner());
        beam.StartPausableBeam(MakeStrike(GetBaseDmg()));
        if (params.IsMuted) beam.GetComponent<AudioSource>()->Stop();
        for (float age = 0; age < params.Duration; age += Time::Delta()) {
            UpdateBurnAndSlow(beam, age, evolutions);
            FollowHero(beam, age, params.AngleOffset);
            co_await NextStep();
        }
    }

    // Moves and turns the beam with the hero. A duration bonus only keeps the beam visible for longer. The beam does
    // not turn during this additional time.
    void FollowHero(StraightXRay& beam, float beamAge, float angleOffset) const {
        const bool isInBonusTime = beamAge >= Tuning().GokuKamehamehaDuration;
        beam.Owner().SetWorldPosition(GetProjectileOrigin());
        if (!isInBonusTime) beam.Owner().Rotation = hero->Heading.AngleDegrees() + angleOffset;
    }

    StraightXRay& SpawnBeam(const Evolutions& evolutions) const {
        const Template& prefab = evolutions[Burning] ? *bulletPrefab2 : *bulletPrefab1;
        auto& beam = *Pool::Spawn<StraightXRay>(prefab, World::GetScene());
        beam.Owner().Scale = Vec{1, 1} * GetSize();
        beam.Owner().Find("effEvo4")->SetActive(evolutions[Ultimate]);
        beam.StrikeInterval = 2 * Tuning().GokuKamehamehaDmgStep;  // the setting is half of the interval
        return beam;
    }

    // Makes the beam burn or slow enemies. With both branches, the two effects alternate.
    static void UpdateBurnAndSlow(StraightXRay& beam, float age, const Evolutions& evolutions) {
        const bool burnsTargets = evolutions[Burning] && IsBurningPhase(age, evolutions);
        const bool slowsTargets = evolutions[Slowing] && !burnsTargets;
        beam.Burn = burnsTargets ? Tuning().GokuBurnDmgMul : NoBurn;
        beam.Slow = slowsTargets ? CreateSlow() : SlowData{};
        beam.Owner().Find("warm")->SetActive(!slowsTargets);
        beam.Owner().Find("cold")->SetActive(slowsTargets);
    }

    static bool IsBurningPhase(float beamAge, const Evolutions& evolutions) {
        if (!evolutions[Slowing]) return true;
        const int phase = int(beamAge / Tuning().GokuSwitchInterval);
        return phase % 2 == 0;
    }

    static SlowData CreateSlow() {
        return MakeIcySlow(ObjectTag::Hero, Tuning().GokuKamehamehaSlowPercent, Tuning().GokuKamehamehaSlowDuration);
    }
};
COMPONENT(HeroGokuAbility);
}  // namespace
