// The hero opens holes that swallow who comes near.
#include "battle/attacks/BlackHole.h"
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Burst.h"
#include "battle/fight/Places.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
class AbilityBlackHole : public AbilityCycle {
public:
    const Template *blackHolePrefab = nullptr, *blackHoleUltimatePrefab = nullptr;
    const Template* blackHoleUltimateExplodePrefab = nullptr;
    float ultimateExtraDurationAdd = 2, ultimateExplodeDmgMul = 2, ultimateExplodeSizeMul = 1.4f;
    float ultimateMagneticSForceMul = 3;
    FIELDS(blackHolePrefab, blackHoleUltimatePrefab, blackHoleUltimateExplodePrefab, ultimateExtraDurationAdd,
           ultimateExplodeDmgMul, ultimateExplodeSizeMul, ultimateMagneticSForceMul)

private:
    enum Branch { Longer, Larger, Collecting };

    Routine Act(Evolutions has) override {
        auto& t = Tuning();
        Point where = FreePlaceAround(hero->Position(), t.RadiusBlackHold);
        float seconds = GetDuration(t.ExitBlackHold * (has[Longer] ? t.ExitIncreaseBlackHold : 1) +
                                    (has[Ultimate] ? ultimateExtraDurationAdd : 0));
        Strike strike = PlainStrikeOf(GetBaseDmg());
        strike.Damage.IsFlash = false;  // it goes on too long
        Overlap& grinding = Burst(has[Ultimate] ? *blackHoleUltimatePrefab : *blackHolePrefab, where, strike,
                                  GetSize(has[Larger] ? t.SizeMulBlackHoldEl2 : 1));
        grinding.Every = t.BlackHoleDealDamageInterval;
        Object& hole = grinding.Owner();
        hole.Get<BlackHole>()->DrawsOrbs = has[Collecting];
        hole.Get<BlackHole>()->ForceMul = has[Ultimate] ? ultimateMagneticSForceMul : 1;
        Pool::Release(hole, seconds);
        Sound::Play("space", Owner());
        if (has[Ultimate]) Run(Collapse(where, seconds));
        co_return;
    }

    Routine Collapse(Point where, float seconds) {
        co_await Seconds(seconds);
        Burst(*blackHoleUltimateExplodePrefab, where, PlainStrikeOf(GetBaseDmg() * ultimateExplodeDmgMul),
              ultimateExplodeSizeMul);
        Sound::Play("explosion", Owner());
    }
};
COMPONENT(AbilityBlackHole)
}  // namespace
