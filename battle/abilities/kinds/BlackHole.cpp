#include "battle/attacks/BlackHole.h"
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
// Opens black holes that pull in enemies and damage them.
class AbilityBlackHole : public RepeatingAbility {
public:
    const Template *blackHolePrefab = nullptr, *blackHoleUltimatePrefab = nullptr;
    const Template* blackHoleUltimateExplodePrefab = nullptr;
    float ultimateExtraDurationAdd = 2, ultimateExplodeDmgMul = 2, ultimateExplodeSizeMul = 1.4f;
    float ultimateMagneticSForceMul = 3;
    FIELDS(blackHolePrefab, blackHoleUltimatePrefab, blackHoleUltimateExplodePrefab, ultimateExtraDurationAdd,
           ultimateExplodeDmgMul, ultimateExplodeSizeMul, ultimateMagneticSForceMul)

private:
    enum Branch { Longer, Larger, Collecting };

    Routine Activate(Evolutions evolutions) override {
        auto& config = Tuning();
        Point position = GetFreePositionAround(hero->Position(), config.RadiusBlackHold);
        float duration = GetDuration(config.ExitBlackHold * (evolutions[Longer] ? config.ExitIncreaseBlackHold : 1) +
                                     (evolutions[Ultimate] ? ultimateExtraDurationAdd : 0));
        Strike strike = MakeNonCriticalStrike(GetBaseDmg());
        strike.Damage.IsFlash = false;  // avoids constant flashing of the enemies
        const Template& prefab = evolutions[Ultimate] ? *blackHoleUltimatePrefab : *blackHolePrefab;
        float size = GetSize(evolutions[Larger] ? config.SizeMulBlackHoldEl2 : 1);
        Overlap& damageArea = SpawnBlast(prefab, position, strike, size);
        damageArea.Every = config.BlackHoleDealDamageInterval;
        auto* blackHole = damageArea.GetComponent<BlackHole>();
        blackHole->AttractsOrbs = evolutions[Collecting];
        blackHole->ForceMul = evolutions[Ultimate] ? ultimateMagneticSForceMul : 1;
        Pool::Release(damageArea.Owner(), duration);
        Sound::Play("space", Owner());
        if (evolutions[Ultimate]) Run(Collapse(position, duration));
        co_return;
    }

    Routine Collapse(Point position, float duration) {
        co_await Seconds(duration);
        SpawnBlast(*blackHoleUltimateExplodePrefab, position,
                   MakeNonCriticalStrike(GetBaseDmg() * ultimateExplodeDmgMul), ultimateExplodeSizeMul);
        Sound::Play("explosion", Owner());
    }
};
COMPONENT(AbilityBlackHole)
}  // namespace
