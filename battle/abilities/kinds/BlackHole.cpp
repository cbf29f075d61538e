/*
 * Places black holes near the hero that strike repeatedly while they attract enemies. An
 * activation chooses the position and the lifetime once, and passes both to the hole and to the
 * ultimate's final explosion, so that the explosion happens where and when the hole ends. The
 * activation itself does not wait for either of them. Evolutions change the lifetime, the size,
 * the force and what is attracted.
 */
#include "battle/attacks/BlackHole.h"
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "save/Tuning.h"

namespace {
// Opens black holes that pull in enemies and damage them.
class AbilityBlackHole : public RepeatingAbility {
public:
    const Template *blackHolePrefab = nullptr, *blackHoleUltimatePrefab = nullptr;
    const Template* blackHoleUltimateExplodePrefab = nullptr;
    float ultimateExtraDurationAdd = 2;  // seconds
    // Factors for the final explosion: the first applies to the ability's full damage, the second
    // is the size of the blast.
    float ultimateExplodeDmgMul = 2, ultimateExplodeSizeMul = 1.4f;
    float ultimateMagneticSForceMul = 3;  // multiplies the force that pulls in enemies
    FIELDS(blackHolePrefab, blackHoleUltimatePrefab, blackHoleUltimateExplodePrefab, ultimateExtraDurationAdd,
           ultimateExplodeDmgMul, ultimateExplodeSizeMul, ultimateMagneticSForceMul)

private:
    enum Branch { Longer, Larger, Collecting };  // improvements that the player can choose

    Routine Activate(Evolutions evolutions) override {
        Point position = GetFreePositionAround(hero->Position(), Tuning().RadiusBlackHold);
        float lifetime = GetLifetime(evolutions);
        SpawnBlackHole(position, lifetime, evolutions);
        Sound::Play("space", Owner());
        // Runs on its own, because waiting for it here would hold up the activation for the whole
        // lifetime.
        if (evolutions[Ultimate]) Run(ExplodeAfter(lifetime, position));
        co_return;
    }

    // Returns the duration of a black hole in seconds.
    float GetLifetime(const Evolutions& evolutions) const {
        float duration = Tuning().ExitBlackHold;
        if (evolutions[Longer]) duration *= Tuning().ExitIncreaseBlackHold;
        // Added after the multiplication, so `Longer` does not stretch the extra seconds. With a
        // base of 4, a factor of 1.5 and 2 extra seconds, the result is 4 * 1.5 + 2 = 8, before
        // `GetDuration` adjusts it.
        if (evolutions[Ultimate]) duration += ultimateExtraDurationAdd;
        return GetDuration(duration);
    }

    void SpawnBlackHole(Point position, float lifetime, const Evolutions& evolutions) const {
        const Template& prefab = evolutions[Ultimate] ? *blackHoleUltimatePrefab : *blackHolePrefab;
        const float size = GetSize(evolutions[Larger] ? Tuning().SizeMulBlackHoldEl2 : 1);
        Overlap& damageArea = SpawnRepeatingBlast(prefab, position, MakeStrikeWithoutFlash(),
                                                  {.Size = size, .Interval = Tuning().BlackHoleDealDamageInterval});
        BlackHole& attraction = *damageArea.GetComponent<BlackHole>();
        attraction.AttractsExpOrbs = evolutions[Collecting];
        // Set in both cases, so that the force does not depend on the value the component had
        // before.
        attraction.ForceMul = evolutions[Ultimate] ? ultimateMagneticSForceMul : 1;
        EndAttackAfter(damageArea.Owner(), lifetime);
    }

    // Returns a strike that does not make its targets flash, because they would flash constantly in a black hole.
    Strike MakeStrikeWithoutFlash() const {
        Strike strike = MakeNonCriticalStrike(GetFullDamage());
        strike.Damage.IsFlash = false;
        return strike;
    }

    Routine ExplodeAfter(float delay, Point position) {
        co_await Seconds(delay);
        // The damage is calculated after the wait, so a level gained during the lifetime already
        // counts for the explosion.
        Strike strike = MakeNonCriticalStrike(GetFullDamage() * ultimateExplodeDmgMul);
        SpawnBlast(*blackHoleUltimateExplodePrefab, position, strike, ultimateExplodeSizeMul);
        Sound::Play("explosion", Owner());
    }
};
COMPONENT(AbilityBlackHole);
}  // namespace
