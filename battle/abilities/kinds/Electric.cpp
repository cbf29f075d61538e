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
    int explodeNumberEvolve0 = 1, explodeNumberEvolve3 = 3;          // normal number of waves, and that of the ultimate
    float sizeFrom = .5f, sizeStep = .25f, explodeInterval = .3f;
    FIELDS(effElectric, effElectric1, explodeNumberEvolve0, explodeNumberEvolve3, sizeFrom, sizeStep, explodeInterval)

private:
    enum Branch { Pushing, Larger, Stunning };  // improvements that the player can choose

    Routine Activate(Evolutions evolutions) override {
        const Strike strike = CreateWaveStrike(evolutions);
        const Template& prefab = evolutions[Ultimate] ? *effElectric1 : *effElectric;
        const float fullSize = Attributes.Size * (evolutions[Larger] ? Tuning().RadiusIncreaseElectric : 1);
        const int waveCount = evolutions[Ultimate] ? explodeNumberEvolve3 : explodeNumberEvolve0;
        for (int waveIndex = 0; waveIndex < waveCount; waveIndex++) {
            Sound::Play("lightning", Owner());
            const float size = GetSize(fullSize * GetSizeFactor(waveIndex, evolutions));
            AttachBlast(hero->Owner(), prefab, strike, size);
            co_await Seconds(explodeInterval);
        }
    }

    Strike CreateWaveStrike(const Evolutions& evolutions) const {
        Strike strike = MakeNonCriticalStrike(GetDamageWithoutBoosts());
        strike.Force = evolutions[Pushing] ? Tuning().ForceElectric : 0;
        strike.Stun = evolutions[Stunning] ? Tuning().TimeStunElectric : 0;
        return strike;
    }

    // Each wave of the ultimate is larger than the previous one.
    float GetSizeFactor(int waveIndex, const Evolutions& evolutions) const {
        return evolutions[Ultimate] ? sizeFrom + sizeStep * float(waveIndex) : 1;
    }
};
COMPONENT(AbilityElectric);
}  // namespace
