#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "save/Tuning.h"

namespace {
// Creates fire explosions around the hero that knock enemies back.
class AbilityFireExplode : public RepeatingAbility {
public:
    const Template *effFireExplode = nullptr, *effFireExplodeUltimate = nullptr, *flameFireExplodeUltimate = nullptr;
    int explodeNumber = 2;
    float explodeInterval = .3f, sizeFrom = .5f, sizeStep = .25f, flameUltimateDuration = 3, flameDmgMul = 1;
    std::vector<float> dmgMulWhenElvol1{.5f, 1};
    FIELDS(effFireExplode, effFireExplodeUltimate, flameFireExplodeUltimate, explodeNumber, explodeInterval, sizeFrom,
           sizeStep, flameUltimateDuration, flameDmgMul, dmgMulWhenElvol1)

private:
    enum Branch { Twice, Larger, Burning };

    Routine Activate(Evolutions evolutions) override {
        float size = Attributes.Size * (evolutions[Larger] ? Tuning().RadiusIncreaseFireExplode : 1);
        size_t explosionCount = evolutions[Twice] ? size_t(explodeNumber) : 1;
        for (size_t i = 0; i < explosionCount; i++) {
            float damageBonus = evolutions[Twice] && i < dmgMulWhenElvol1.size() ? dmgMulWhenElvol1[i] : 0;
            Strike strike = MakeNonCriticalStrike(GetDamageWithoutStarBonus() * (1 + damageBonus));
            strike.Force = Tuning().ForceFireExplode;
            strike.Burn = evolutions[Burning];
            Sound::Play("explosion", Owner());
            float sizeFactor = evolutions[Twice] ? sizeFrom + sizeStep * float(i) : 1;
            const Template& prefab = evolutions[Ultimate] ? *effFireExplodeUltimate : *effFireExplode;
            Overlap& blast = AttachBlast(hero->Owner(), prefab, strike, GetSize(size * sizeFactor));
            if (evolutions[Ultimate])
                SpawnFlamesAfterBlast(blast, *flameFireExplodeUltimate, MakeStrike(GetBaseDmg() * flameDmgMul),
                                      GetSize(size), GetDuration(flameUltimateDuration));
            co_await Seconds(evolutions[Twice] ? explodeInterval : 0);
        }
    }
};
COMPONENT(AbilityFireExplode)
}  // namespace
