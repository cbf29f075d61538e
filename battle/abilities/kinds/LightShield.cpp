// A bubble around the hero takes hits for him now and then.
#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"
#include "save/Tuning.h"

namespace {
class AbilityShield : public AbilityCycle {
    enum Branch { Quick, Longer, Prickly };

    Routine Activate(Evolutions evolutions) override {
        float seconds = GetDuration(evolutions[Longer] ? Tuning().PerDurationIncreaseLightShield : 1);
        hero->CreateShield(Attributes.Shield, seconds, evolutions[Prickly]);
        // As quick as a quick giant.
        if (evolutions[Quick]) Run(faster, hero->BoostSpeed(Tuning().PerSpeedIncreaseGiantization, GetDuration(1)));
        co_return;
    }
    // Nothing else shortens it.
    float GetInterval(const Evolutions& evolutions) const override {
        return Attributes.Cooldown * (evolutions[Longer] ? Tuning().PerCooldownIncreaseLightShieldElvolve : 1);
    }
    RoutineHandle faster;
};
COMPONENT(AbilityShield)
}  // namespace
