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
        Point position = GetFreePositionAround(hero->Position(), Tuning().RadiusBlackHold);
        float lifetime = GetLifetime(evolutions);
        SpawnBlackHole(position, lifetime, evolutions);
        Sound::Play("space", Owner());
        if (evolutions[Ultimate]) Run(ExplodeAfter(lifetime, position));
        co_return;
    }

    // Returns the duration of a black hole in seconds.
    float GetLifetime(const Evolutions& evolutions) const {
        float longerFactor = evolutions[Longer] ? Tuning().ExitIncreaseBlackHold : 1;
        float ultimateDuration = evolutions[Ultimate] ? ultimateExtraDurationAdd : 0;
        return GetDuration(Tuning().ExitBlackHold * longerFactor + ultimateDuration);
    }

    void SpawnBlackHole(Point position, float lifetime, const Evolutions& evolutions) const {
        const Template& prefab = evolutions[Ultimate] ? *blackHoleUltimatePrefab : *blackHolePrefab;
        const float largerSize = Tuning().SizeMulBlackHoldEl2;
        const float size = GetSize(evolutions[Larger] ? largerSize : 1);
        Overlap& blackHole = SpawnBlast(prefab, position, MakeStrikeWithoutFlash(), size);
        blackHole.StrikeInterval = Tuning().BlackHoleDealDamageInterval;
        SetAttraction(*blackHole.GetComponent<BlackHole>(), evolutions);
        Pool::ReleaseAfter(blackHole.Owner(), lifetime);
    }

    // Sets what the black hole pulls in, and how strongly.
    void SetAttraction(BlackHole& blackHole, const Evolutions& evolutions) const {
        const float ultimateForceFactor = ultimateMagneticSForceMul;
        blackHole.AttractsExpOrbs = evolutions[Collecting];
        blackHole.ForceMul = evolutions[Ultimate] ? ultimateForceFactor : 1;
    }

    // Returns a strike that does not make its targets flash, because they would flash constantly in a black hole.
    Strike MakeStrikeWithoutFlash() const {
        Strike strike = MakeNonCriticalStrike(GetBaseDmg());
        strike.Damage.IsFlash = false;
        return strike;
    }

    Routine ExplodeAfter(float delay, Point position) {
        co_await Seconds(delay);
        Strike strike = MakeNonCriticalStrike(GetBaseDmg() * ultimateExplodeDmgMul);
        SpawnBlast(*blackHoleUltimateExplodePrefab, position, strike, ultimateExplodeSizeMul);
        Sound::Play("explosion", Owner());
    }
};
COMPONENT(AbilityBlackHole);
}  // namespace
