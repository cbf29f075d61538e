// A bubble around the hero takes hits for him now and then.
#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"
#include "save/Tuning.h"

namespace {
class AbilityShield : public AbilityCycle {
    enum Branch { Quick, Longer, Prickly };

    Routine Act(Evolutions has) override {
        float seconds = GetDuration(has[Longer] ? Tuning().PerDurationIncreaseLightShield : 1);
        hero->CreateShield(Attributes.Shield, seconds, has[Prickly]);
        // As quick as a quick giant.
        if (has[Quick]) Run(faster, hero->Faster(Tuning().PerSpeedIncreaseGiantization, GetDuration(1)));
        co_return;
    }
    // Nothing else shortens it.
    float Rest(const Evolutions& has) const override {
        return Attributes.Cooldown * (has[Longer] ? Tuning().PerCooldownIncreaseLightShieldElvolve : 1);
    }
    RoutineHandle faster;
};
COMPONENT(AbilityShield)
}  // namespace
