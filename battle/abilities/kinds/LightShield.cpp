#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"
#include "save/Tuning.h"

namespace {
// A shield around the hero that absorbs damage.
class AbilityShield : public RepeatingAbility {
    enum Branch { Quick, Longer, Prickly };  // improvements that the player can choose

    Routine Activate(Evolutions evolutions) override {
        const float shieldDuration = GetDuration(evolutions[Longer] ? Tuning().PerDurationIncreaseLightShield : 1);
        hero->CreateShield(Attributes.Shield, shieldDuration, evolutions[Prickly]);
        if (evolutions[Quick]) Run(speedBoost, BoostSpeed());
        co_return;
    }

    Routine BoostSpeed() {
        constexpr float baseDuration = 1;  // seconds, without the hero's bonuses
        // This ability and Giantization share one value, so that both increase the speed by the same fraction.
        const float speedBonus = Tuning().PerSpeedIncreaseGiantization;
        return hero->BoostSpeed(speedBonus, GetDuration(baseDuration));
    }

    // Returns the cooldown without the hero's cooldown bonuses. Only the `Longer` branch changes it.
    float GetActivationInterval(const Evolutions& evolutions) const override {
        return Attributes.Cooldown * (evolutions[Longer] ? Tuning().PerCooldownIncreaseLightShieldElvolve : 1);
    }
    RoutineHandle speedBoost;
};
COMPONENT(AbilityShield);
}  // namespace
