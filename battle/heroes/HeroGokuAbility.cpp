#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/StraightXRay.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"

namespace {
// Ability of Brother Sol (hero 2): a beam of light in the direction in which the hero walks.
class HeroGokuAbility : public RepeatingAbility {
public:
    // The normal and the burning beam. Their child object `cold` replaces `warm` while the beam slows enemies.
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;
    FIELDS(bulletPrefab1, bulletPrefab2)

private:
    enum Branch { Burning, Sooner, Slowing };

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::MakeTitanSized(); }
    float GetInitialDelay() const override { return Tuning().GokuDelayKamehameha; }

    Routine Activate(Evolutions evolutions) override {
        constexpr float forwards = 0, backwards = 180;  // degrees
        float duration = Tuning().GokuKamehamehaDuration;
        RunUntilHeroDies(RunBeam(forwards, GetDuration(duration), evolutions));
        if (evolutions[Ultimate]) RunUntilHeroDies(RunBeam(backwards, duration, evolutions));
        co_return;
    }

    Routine RunBeam(float angleOffset, float duration, Evolutions evolutions) {
        StraightXRay& beam = SpawnBeam(evolutions);
        Hold beamHold = Pool::KeepSpawned(beam.Owner());
        beam.StartBeam(MakeStrike(GetBaseDmg()), TimingTag::Update);
        bool isSecondBeam = angleOffset != 0;
        if (isSecondBeam) beam.GetComponent<AudioSource>()->Stop();  // prevents the sound from playing twice
        for (float age = 0; age < duration; age += Time::Delta()) {
            UpdateEffect(beam, age, evolutions);
            beam.Owner().SetWorldPosition(GetProjectileOrigin());
            bool turnsWithHero = age < Tuning().GokuKamehamehaDuration;
            if (turnsWithHero) beam.Owner().Rotation = hero->Heading.AngleDegrees() + angleOffset;
            co_await NextStep();
        }
    }

    StraightXRay& SpawnBeam(const Evolutions& evolutions) const {
        const Template& prefab = evolutions[Burning] ? *bulletPrefab2 : *bulletPrefab1;
        auto& beam = *Pool::Spawn<StraightXRay>(prefab, World::GetScene());
        beam.Owner().Scale = Vec{1, 1} * GetSize();
        beam.Owner().Find("effEvo4")->SetActive(evolutions[Ultimate]);
        beam.StrikeInterval = 2 * Tuning().GokuKamehamehaDmgStep;
        return beam;
    }

    // Makes the beam burn or slow enemies. With both branches, the two effects alternate.
    static void UpdateEffect(StraightXRay& beam, float age, const Evolutions& evolutions) {
        auto& config = Tuning();
        bool isBurningPhase = !evolutions[Slowing] || int(age / config.GokuSwitchInterval) % 2 == 0;
        bool burnsTargets = evolutions[Burning] && isBurningPhase;
        bool slowsTargets = evolutions[Slowing] && !burnsTargets;
        beam.Burn = burnsTargets ? config.GokuBurnDmgMul : 0;
        beam.Slow = {};
        if (slowsTargets)
            beam.Slow = {.Agent = ObjectTag::Hero,
                         .Percent = config.GokuKamehamehaSlowPercent,
                         .Duration = config.GokuKamehamehaSlowDuration,
                         .IsColor = true};
        beam.Owner().Find("warm")->SetActive(!slowsTargets);
        beam.Owner().Find("cold")->SetActive(slowsTargets);
    }
};
COMPONENT(HeroGokuAbility);
}  // namespace
