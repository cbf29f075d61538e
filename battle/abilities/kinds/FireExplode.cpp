// Blasts of fire go out from the hero and push everybody away.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Burst.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "save/Tuning.h"

namespace {
class AbilityFireExplode : public AbilityCycle {
public:
    const Template *effFireExplode = nullptr, *effFireExplodeUltimate = nullptr, *flameFireExplodeUltimate = nullptr;
    int explodeNumber = 2;
    float explodeInterval = .3f, sizeFrom = .5f, sizeStep = .25f, flameUltimateDuration = 3, flameDmgMul = 1;
    std::vector<float> dmgMulWhenElvol1{.5f, 1};
    FIELDS(effFireExplode, effFireExplodeUltimate, flameFireExplodeUltimate, explodeNumber, explodeInterval, sizeFrom,
           sizeStep, flameUltimateDuration, flameDmgMul, dmgMulWhenElvol1)

private:
    enum Branch { Twice, Larger, Burning };

    Routine Act(Evolutions has) override {
        float size = Attributes.Size * (has[Larger] ? Tuning().RadiusIncreaseFireExplode : 1);
        for (size_t i = 0; i < (has[Twice] ? size_t(explodeNumber) : 1); i++) {
            float more = has[Twice] && i < dmgMulWhenElvol1.size() ? dmgMulWhenElvol1[i] : 0;
            Strike strike = PlainStrikeOf(SkillDmg() * (1 + more));
            strike.Force = Tuning().ForceFireExplode;
            strike.Burn = has[Burning];
            Sound::Play("explosion", Owner());
            float part = has[Twice] ? sizeFrom + sizeStep * float(i) : 1;
            Overlap& blast = BurstOn(hero->Owner(), has[Ultimate] ? *effFireExplodeUltimate : *effFireExplode, strike,
                                     GetSize(size * part));
            if (has[Ultimate])
                IgniteAfter(blast, *flameFireExplodeUltimate, StrikeOf(GetBaseDmg() * flameDmgMul), GetSize(size),
                            GetDuration(flameUltimateDuration));
            co_await Seconds(has[Twice] ? explodeInterval : 0);
        }
    }
};
COMPONENT(AbilityFireExplode)
}  // namespace
