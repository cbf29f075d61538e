#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "save/Tuning.h"

namespace {
// Sends electric shock waves in all directions from the hero.
class AbilityElectric : public RepeatingAbility {
public:
    const Template *effElectric = nullptr, *effElectric1 = nullptr;  // normal and ultimate shock wave
    int explodeNumberEvolve0 = 1, explodeNumberEvolve3 = 3;
    float sizeFrom = .5f, sizeStep = .25f, explodeInterval = .3f;
    FIELDS(effElectric, effElectric1, explodeNumberEvolve0, explodeNumberEvolve3, sizeFrom, sizeStep, explodeInterval)

private:
    enum Branch { Pushing, Larger, Stunning };

    Routine Activate(Evolutions evolutions) override {
        Strike strike = MakeNonCriticalStrike(GetAbilityDamage());
        strike.Force = evolutions[Pushing] ? Tuning().ForceElectric : 0;
        strike.Stun = evolutions[Stunning] ? Tuning().TimeStunElectric : 0;
        float fullSize = Attributes.Size * (evolutions[Larger] ? Tuning().RadiusIncreaseElectric : 1);
        const Template& prefab = evolutions[Ultimate] ? *effElectric1 : *effElectric;
        int waveCount = evolutions[Ultimate] ? explodeNumberEvolve3 : explodeNumberEvolve0;
        for (int i = 0; i < waveCount; i++) {
            float sizeFactor = evolutions[Ultimate] ? sizeFrom + sizeStep * float(i) : 1;
            Sound::Play("lightning", Owner());
            AttachBlast(hero->Owner(), prefab, strike, GetSize(fullSize * sizeFactor));
            co_await Seconds(explodeInterval);
        }
    }
};
COMPONENT(AbilityElectric);
}  // namespace
