// Pulses of electricity go out from the hero.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Burst.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "save/Tuning.h"

namespace {
class AbilityElectric : public AbilityCycle {
public:
    const Template *effElectric = nullptr, *effElectric1 = nullptr;  // the second for the ultimate
    int explodeNumberEvolve0 = 1, explodeNumberEvolve3 = 3;
    float sizeFrom = .5f, sizeStep = .25f, explodeInterval = .3f;
    FIELDS(effElectric, effElectric1, explodeNumberEvolve0, explodeNumberEvolve3, sizeFrom, sizeStep, explodeInterval)

private:
    enum Branch { Pushing, Larger, Stunning };

    Routine Act(Evolutions has) override {
        Strike strike = PlainStrikeOf(SkillDmg());
        strike.Force = has[Pushing] ? Tuning().ForceElectric : 0;
        strike.Stun = has[Stunning] ? Tuning().TimeStunElectric : 0;
        float size = Attributes.Size * (has[Larger] ? Tuning().RadiusIncreaseElectric : 1);
        for (int i = 0; i < (has[Ultimate] ? explodeNumberEvolve3 : explodeNumberEvolve0); i++) {
            Sound::Play("lightning", Owner());
            float part = has[Ultimate] ? sizeFrom + sizeStep * float(i) : 1;
            BurstOn(hero->Owner(), has[Ultimate] ? *effElectric1 : *effElectric, strike, GetSize(size * part));
            co_await Seconds(explodeInterval);
        }
    }
};
COMPONENT(AbilityElectric)
}  // namespace
