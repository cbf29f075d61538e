/*
 * Each activation strikes with one freezing blast, and evolutions can add slippery ground and a
 * storm. Activate works out one size and passes it to all three, so they cover equal areas. The
 * ground stays where the hero stood, while the blast and the storm are attached to the hero.
 */
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/SlowArea.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

namespace {
// A burst of ice that freezes the enemies around the hero.
class AbilityIce : public RepeatingAbility {
public:
    const Template *effIce = nullptr, *effSlow = nullptr, *effStorm = nullptr;
    float effSlowDuration = 3;
    FIELDS(effIce, effSlow, effStorm, effSlowDuration)

private:
    enum Branch { Slippery, Larger, Pushing };  // improvements that the player can choose

    Routine Activate(Evolutions evolutions) override {
        // GetSize is already applied here, so the two helpers use the value as it is. Applying it
        // again would count its effect twice.
        float size = GetSize(Attributes.Size * (evolutions[Larger] ? Tuning().SizeIce : 1));
        Strike strike = MakeNonCriticalStrike(GetDamageWithoutBoosts());
        strike.Freeze = Attributes.Freeze;
        strike.Force = evolutions[Pushing] ? Tuning().ForceIce : 0;
        Sound::Play("freeze", Owner());
        AttachBlast(hero->Owner(), *effIce, strike, size);
        if (evolutions[Slippery]) CreateSlipperyGround(size);
        if (evolutions[Ultimate]) StartStorm(size);
        co_return;
    }

    void CreateSlipperyGround(float size) {
        // The area comes from a pool and can be a reused one, so its source, slowdown, position
        // and scale are set on every spawn.
        auto* slowArea = Pool::Spawn<SlowArea>(*effSlow, World::GetScene());
        slowArea->Source = hero;
        slowArea->Percent = Tuning().PerSlowIce;
        slowArea->Owner().SetWorldPosition(hero->Position());
        slowArea->Owner().Scale = {size, size};
        EndAttackAfter(slowArea->Owner(), GetDuration(effSlowDuration));
    }

    // Starts a storm that follows the hero and strikes repeatedly.
    void StartStorm(float size) {
        // The storm gets a strike of its own with scaled damage and the same freeze time. The
        // force of `Pushing` is not carried over to it.
        Strike strike = MakeNonCriticalStrike(GetDamageWithoutBoosts() * Tuning().IceStormDamageMul);
        strike.Freeze = Attributes.Freeze;
        Overlap& storm = AttachBlast(hero->Owner(), *effStorm, strike, size);
        storm.StrikeInterval = Tuning().IceStormAttackInterval;
        Pool::ReleaseAfter(storm.Owner(), GetDuration(Tuning().SnowStormDestroyTime));
    }
};
COMPONENT(AbilityIce);
}  // namespace
