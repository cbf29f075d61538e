#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"

namespace {
// Turns the hero into a giant for a while.
class AbilityGiantization : public RepeatingAbility {
    enum Branch { Quick, Strong, Whirling };

    Routine Activate(Evolutions evolutions) override {
        Run(RunGiantForm(evolutions), TimingTag::Update);
        co_return;
    }

    Routine RunGiantForm(Evolutions evolutions) {
        constexpr float giantSize = 1.35f;  // multiple of the hero's size
        constexpr float baseDuration = 1;   // seconds, without the hero's bonuses
        auto& config = Tuning();
        Hold speedBoost, damageBoost, rotationBoost;
        if (evolutions[Quick])
            speedBoost = hero->SpeedMove.AddBoost(config.PerSpeedIncreaseGiantization * hero->Entity->SpeedMove);
        if (evolutions[Strong]) damageBoost = hero->Dmg.AddTemporarily(config.PerDmgIncreaseGiantization * hero->Dmg);
        if (evolutions[Whirling])
            rotationBoost =
                hero->RotateSpeed.AddTemporarily(config.PerRotateSpeedIncreaseGiantization * hero->Entity->RotateSpeed);
        float duration = GetDuration(baseDuration);
        hero->BecomeGiant(duration, giantSize);
        co_await Seconds(duration);  // the boosts end together with the giant form
    }

    // Returns the cooldown without the hero's cooldown bonuses.
    float GetActivationInterval(const Evolutions&) const override { return Attributes.Cooldown; }
};
COMPONENT(AbilityGiantization);
}  // namespace
