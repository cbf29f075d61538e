// Ability of Brother Sol (hero 2): a beam of light in the direction in which the hero walks.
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
class HeroGokuAbility : public AbilityCycle {
public:
    // The normal and the burning beam. Their child object `cold` replaces `warm` while the beam slows enemies.
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;
    FIELDS(bulletPrefab1, bulletPrefab2)

private:
    enum Branch { Burning, Sooner, Slowing };

    TitanForm GetTitanForm() const override { return TitanForm::Giant(); }
    float GetFirstDelay() const override { return Tuning().GokuDelayKamehameha; }

    Routine Activate(Evolutions evolutions) override {
        RunUntilHeroDies(Shine(0, GetDuration(Tuning().GokuKamehamehaDuration), evolutions));
        if (evolutions[Ultimate]) RunUntilHeroDies(Shine(180, Tuning().GokuKamehamehaDuration, evolutions));
        co_return;
    }

    Routine Shine(float turned, float seconds, Evolutions has) {
        auto& t = Tuning();
        auto& beam = *Pool::Spawn<StraightXRay>(has[Burning] ? *bulletPrefab2 : *bulletPrefab1, World::GetScene());
        Hold shown = Pool::ReleaseWithHold(beam.Owner());
        beam.Owner().Scale = Vec{1, 1} * GetSize(1);
        beam.Owner().Find("effEvo4")->SetActive(has[Ultimate]);
        beam.Every = 2 * t.GokuKamehamehaDmgStep;
        beam.StartBeam(MakeStrike(GetBaseDmg()), TimingTag::Update);
        bool isSecond = turned != 0;
        if (isSecond) beam.Get<AudioSource>()->Stop();  // avoids playing the sound twice
        for (float age = 0; age < seconds; age += Time::Delta()) {
            Temper(beam, age, has);
            beam.Owner().SetWorldPosition(GetShotOrigin());
            if (age < t.GokuKamehamehaDuration) beam.Owner().Rotation = hero->Heading.AngleDegrees() + turned;
            co_await NextStep();
        }
    }

    // Makes the beam burn or slow enemies. With both branches, the two effects alternate.
    static void Temper(StraightXRay& beam, float age, const Evolutions& has) {
        auto& t = Tuning();
        bool isTurnToBurn = !has[Slowing] || int(age / t.GokuSwitchInterval) % 2 == 0;
        bool burns = has[Burning] && isTurnToBurn;
        bool slows = has[Slowing] && !burns;
        beam.Burn = burns ? t.GokuBurnDmgMul : 0;
        beam.Slow = {};
        if (slows)
            beam.Slow = {.Agent = ObjectTag::Hero,
                         .Percent = t.GokuKamehamehaSlowPercent,
                         .Duration = t.GokuKamehamehaSlowDuration,
                         .IsColor = true};
        beam.Owner().Find("warm")->SetActive(!slows);
        beam.Owner().Find("cold")->SetActive(slows);
    }
};
COMPONENT(HeroGokuAbility)
}  // namespace
