/*
 * Each activation sets off one fire blast attached to the hero, or a series of them with
 * `Repeating`. Activate chooses between the two, Explode builds the strike and the blast for both,
 * and for the ultimate it passes the new blast to LeaveFlames, which adds flames to it. The
 * evolutions are handed down through all calls, so one activation keeps the same set from start to
 * end.
 */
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
    // Explosions beyond the end of this list get no bonus. With the defaults, the two explosions
    // deal 1.5 times and 2 times the damage.
    std::vector<float> dmgMulWhenElvol1{.5f, 1};  // damage bonus of each explosion in a series, as a fraction
    FIELDS(effFireExplode, effFireExplodeUltimate, flameFireExplodeUltimate, explodeNumber, explodeInterval, sizeFrom,
           sizeStep, flameUltimateDuration, flameDmgMul, dmgMulWhenElvol1)

private:
    enum Branch { Repeating, Larger, Burning };  // improvements that the player can choose

    Routine Activate(Evolutions evolutions) override {
        float fullSize = Attributes.Size * (evolutions[Larger] ? Tuning().RadiusIncreaseFireExplode : 1);
        if (evolutions[Repeating]) {
            co_await ExplodeRepeatedly(fullSize, evolutions);
        } else {
            // DamageFactor keeps its default of 1 here, so the bonus list only matters for a
            // series.
            Explode({.Size = fullSize, .FlameSize = fullSize}, evolutions);
            co_await NextStep();
        }
    }

    // Each explosion is larger than the previous one.
    Routine ExplodeRepeatedly(float fullSize, Evolutions evolutions) {
        for (size_t i = 0; i < size_t(explodeNumber); i++) {
            // With the defaults, the sizes are 0.5 and 0.75 of the full size, so a series of two
            // never reaches it. The flames get the full size from the first explosion on.
            const float growingSize = fullSize * (sizeFrom + sizeStep * float(i));
            const float damageBonus = i < dmgMulWhenElvol1.size() ? dmgMulWhenElvol1[i] : 0;
            Explode({.Size = growingSize, .FlameSize = fullSize, .DamageFactor = 1 + damageBonus}, evolutions);
            co_await Seconds(explodeInterval);
        }
    }

    // Sizes are stored before GetSize, which is applied once to each of them when the blast and
    // the flames are created.
    struct Explosion {
        float Size, FlameSize;
        float DamageFactor = 1;
    };

    void Explode(const Explosion& explosion, const Evolutions& evolutions) {
        Strike strike = MakeNonCriticalStrike(GetDamageWithoutBoosts() * explosion.DamageFactor);
        strike.Force = Tuning().ForceFireExplode;
        strike.Burn = evolutions[Burning] ? NormalBurn : NoBurn;
        Sound::Play("explosion", Owner());
        const Template& prefab = evolutions[Ultimate] ? *effFireExplodeUltimate : *effFireExplode;
        Overlap& blast = AttachBlast(hero->Owner(), prefab, strike, GetSize(explosion.Size));
        if (evolutions[Ultimate]) LeaveFlames(blast, explosion.FlameSize);
    }

    void LeaveFlames(Overlap& blast, float size) {
        // The flames start from the full damage and not from the blast's strike, so the damage
        // bonus of a series does not reach them.
        Strike strike = MakeStrike(GetFullDamage() * flameDmgMul);
        float duration = GetDuration(flameUltimateDuration);
        SpawnFlamesAfterBlast(blast, *flameFireExplodeUltimate, strike, {.Size = GetSize(size), .Duration = duration});
    }
};
COMPONENT(AbilityFireExplode);
}  // namespace
