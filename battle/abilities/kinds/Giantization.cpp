#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"

namespace {
// Turns the hero into a giant for a while.
class AbilityGiantization : public AbilityCycle {
    enum Branch { Quick, Strong, Whirling };

    Routine Activate(Evolutions evolutions) override {
        Run(BeGiant(evolutions), TimingTag::Update);
        co_return;
    }

    Routine BeGiant(Evolutions has) {
        auto& t = Tuning();
        Hold faster, stronger, whirling;
        if (has[Quick]) faster = hero->SpeedMove.Boost(t.PerSpeedIncreaseGiantization * hero->Entity->SpeedMove);
        if (has[Strong]) stronger = hero->Dmg.Add(t.PerDmgIncreaseGiantization * hero->Dmg);
        if (has[Whirling])
            whirling = hero->RotateSpeed.Add(t.PerRotateSpeedIncreaseGiantization * hero->Entity->RotateSpeed);
        constexpr float size = 1.35f;
        hero->BecomeGiant(GetDuration(1), size);
        co_await Seconds(GetDuration(1));
    }

    // No bonus shortens this cooldown.
    float GetInterval(const Evolutions&) const override { return Attributes.Cooldown; }
};
COMPONENT(AbilityGiantization)
}  // namespace
