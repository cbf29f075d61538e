#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"
#include "save/Tuning.h"

namespace {
// A shield around the hero that absorbs damage.
class AbilityShield : public RepeatingAbility {
    enum Branch { Quick, Longer, Prickly };

    Routine Activate(Evolutions evolutions) override {
        float duration = GetDuration(evolutions[Longer] ? Tuning().PerDurationIncreaseLightShield : 1);
        hero->CreateShield(Attributes.Shield, duration, evolutions[Prickly]);
        // uses the speed bonus of Giantization
        if (evolutions[Quick]) Run(speedBoost, hero->BoostSpeed(Tuning().PerSpeedIncreaseGiantization, GetDuration(1)));
        co_return;
    }
    // Returns the cooldown without the hero's cooldown bonuses. Only the `Longer` branch changes it.
    float GetActivationInterval(const Evolutions& evolutions) const override {
        return Attributes.Cooldown * (evolutions[Longer] ? Tuning().PerCooldownIncreaseLightShieldElvolve : 1);
    }
    RoutineHandle speedBoost;
};
COMPONENT(AbilityShield);
}  // namespace
