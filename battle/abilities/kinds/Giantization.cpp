#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"

namespace {
// Turns the hero into a giant for a while.
class AbilityGiantization : public RepeatingAbility {
    enum Branch { Quick, Strong, Whirling };  // improvements that the player can choose

    Routine Activate(Evolutions evolutions) override {
        Run(RunGiantForm(evolutions), TimingTag::Update);
        co_return;
    }

    Routine RunGiantForm(Evolutions evolutions) {
        constexpr float giantSize = 1.35f;  // multiple of the hero's size
        constexpr float baseDuration = 1;   // seconds, without the hero's bonuses
        const std::vector<ScopedHold> boosts = BoostHero(evolutions);
        const float duration = GetDuration(baseDuration);
        hero->BecomeGiant(duration, giantSize);
        co_await Seconds(duration);  // the boosts end together with the giant form
    }

    // Applies the boosts of the learnt branches until the holds are released.
    std::vector<ScopedHold> BoostHero(const Evolutions& evolutions) const {
        const float additionalSpeed = Tuning().PerSpeedIncreaseGiantization * hero->Entity->SpeedMove;
        const float additionalDamage = Tuning().PerDmgIncreaseGiantization * hero->Dmg;
        const float additionalRotation = Tuning().PerRotateSpeedIncreaseGiantization * hero->Entity->RotateSpeed;
        std::vector<ScopedHold> boosts;
        if (evolutions[Quick]) boosts.push_back(hero->SpeedMove.AddTemporarily(additionalSpeed));
        if (evolutions[Strong]) boosts.push_back(hero->Dmg.AddTemporarily(additionalDamage));
        if (evolutions[Whirling]) boosts.push_back(hero->RotateSpeed.AddTemporarily(additionalRotation));
        return boosts;
    }

    // Returns the cooldown without the hero's cooldown bonuses.
    float GetActivationInterval(const Evolutions&) const override { return Attributes.Cooldown; }
};
COMPONENT(AbilityGiantization);
}  // namespace
