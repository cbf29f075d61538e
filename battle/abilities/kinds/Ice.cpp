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
    enum Branch { Slippery, Larger, Pushing };

    Routine Activate(Evolutions evolutions) override {
        float size = GetSize(Attributes.Size * (evolutions[Larger] ? Tuning().SizeIce : 1));
        Strike strike = MakeNonCriticalStrike(GetDamageWithoutStarBonus());
        strike.Freeze = Attributes.Freeze;
        strike.Force = evolutions[Pushing] ? Tuning().ForceIce : 0;
        Sound::Play("freeze", Owner());
        AttachBlast(hero->Owner(), *effIce, strike, size);
        if (evolutions[Slippery]) {
            auto* slowArea = Pool::Spawn<SlowArea>(*effSlow, World::GetScene());
            slowArea->Source = hero;
            slowArea->Percent = Tuning().PerSlowIce;
            slowArea->Owner().SetWorldPosition(hero->Position());
            slowArea->Owner().Scale = {size, size};
            Pool::Release(slowArea->Owner(), GetDuration(effSlowDuration));
        }
        if (evolutions[Ultimate]) {
            Strike stormStrike = MakeNonCriticalStrike(GetDamageWithoutStarBonus() * Tuning().IceStormDamageMul);
            stormStrike.Freeze = Attributes.Freeze;
            auto& storm = AttachBlast(hero->Owner(), *effStorm, stormStrike, size);
            storm.Every = Tuning().IceStormAttackInterval;
            Pool::Release(storm.Owner(), GetDuration(Tuning().SnowStormDestroyTime));
        }
        co_return;
    }
};
COMPONENT(AbilityIce)
}  // namespace
