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
        RunUntilHeroDies(RunBeam(0, GetDuration(Tuning().GokuKamehamehaDuration), evolutions));
        if (evolutions[Ultimate]) RunUntilHeroDies(RunBeam(180, Tuning().GokuKamehamehaDuration, evolutions));
        co_return;
    }

    Routine RunBeam(float angleOffset, float duration, Evolutions evolutions) {
        auto& config = Tuning();
        const Template& prefab = evolutions[Burning] ? *bulletPrefab2 : *bulletPrefab1;
        auto& beam = *Pool::Spawn<StraightXRay>(prefab, World::GetScene());
        Hold beamHold = Pool::KeepSpawned(beam.Owner());
        beam.Owner().Scale = Vec{1, 1} * GetSize();
        beam.Owner().Find("effEvo4")->SetActive(evolutions[Ultimate]);
        beam.Every = 2 * config.GokuKamehamehaDmgStep;
        beam.StartBeam(MakeStrike(GetBaseDmg()), TimingTag::Update);
        bool isSecond = angleOffset != 0;
        if (isSecond) beam.GetComponent<AudioSource>()->Stop();  // prevents the sound from playing twice
        for (float age = 0; age < duration; age += Time::Delta()) {
            UpdateEffect(beam, age, evolutions);
            beam.Owner().SetWorldPosition(GetProjectileOrigin());
            if (age < config.GokuKamehamehaDuration) beam.Owner().Rotation = hero->Heading.AngleDegrees() + angleOffset;
            co_await NextStep();
        }
    }

    // Makes the beam burn or slow enemies. With both branches, the two effects alternate.
    static void UpdateEffect(StraightXRay& beam, float age, const Evolutions& evolutions) {
        auto& config = Tuning();
        bool isBurnPhase = !evolutions[Slowing] || int(age / config.GokuSwitchInterval) % 2 == 0;
        bool burns = evolutions[Burning] && isBurnPhase;
        bool slows = evolutions[Slowing] && !burns;
        beam.Burn = burns ? config.GokuBurnDmgMul : 0;
        beam.Slow = {};
        if (slows)
            beam.Slow = {.Agent = ObjectTag::Hero,
                         .Percent = config.GokuKamehamehaSlowPercent,
                         .Duration = config.GokuKamehamehaSlowDuration,
                         .IsColor = true};
        beam.Owner().Find("warm")->SetActive(!slows);
        beam.Owner().Find("cold")->SetActive(slows);
    }
};
COMPONENT(HeroGokuAbility)
}  // namespace
