// Blasts that go out from the hero: electricity, fire and ice.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Burst.h"
#include "battle/attacks/SlowArea.h"
#include "battle/fight/Flight.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

namespace {
// A blast that goes with the hero.
Overlap& BurstOn(Hero& hero, const Template& effect, const Strike& strike, float size) {
    Overlap& blast = Burst(effect, hero.Position(), strike, size);
    GoWith(blast.Owner(), hero.Owner());
    return blast;
}

// Sends out one blast per activation, or with has[3] a series of growing ones with the second
// effect. The other evolutions change the strike and the size: has[0] adds force, has[1] widens
// the blast and has[2] stuns.
class AbilityElectric : public AbilityCycle {
public:
    const Template *effElectric = nullptr, *effElectric1 = nullptr;  // the second for the ultimate
    int explodeNumberEvolve0 = 1, explodeNumberEvolve3 = 3;
    float sizeFrom = .5f, sizeStep = .25f, explodeInterval = .3f;
    FIELDS(effElectric, effElectric1, explodeNumberEvolve0, explodeNumberEvolve3, sizeFrom, sizeStep, explodeInterval)

private:
    Routine Act(Evolutions has) override {
        // Built once before the loop, so all blasts of a series carry the same damage, even if the
        // hero's own changes in between.
        Strike strike = StrikeOf(SkillDmg());
        strike.Force = has[0] ? Tuning().ForceElectric : 0;
        strike.Stun = has[2] ? Tuning().TimeStunElectric : 0;
        float size = Attributes.Size * (has[1] ? Tuning().RadiusIncreaseElectric : 1);
        for (int i = 0; i < (has[3] ? explodeNumberEvolve3 : explodeNumberEvolve0); i++) {
            Sound::Play("lightning");
            // With the defaults, rounds 0, 1 and 2 give .5, .75 and 1, so the third blast reaches
            // full size. A larger explodeNumberEvolve3 would go beyond it: a fourth blast would
            // get 1.25.
            float part = has[3] ? sizeFrom + sizeStep * float(i) : 1;
            BurstOn(*hero, has[3] ? *effElectric1 : *effElectric, strike, GetSize(size * part));
            co_await Seconds(explodeInterval);
        }
    }
};
COMPONENT(AbilityElectric)

class AbilityFireExplode : public AbilityCycle {
public:
    const Template *effFireExplode = nullptr, *effFireExplodeUltimate = nullptr, *flameFireExplodeUltimate = nullptr;
    int explodeNumber = 2;
    float explodeInterval = .3f, sizeFrom = .5f, sizeStep = .25f, flameUltimateDuration = 3;
    std::vector<float> dmgMulWhenElvol1{.5f, 1};
    FIELDS(effFireExplode, effFireExplodeUltimate, flameFireExplodeUltimate, explodeNumber, explodeInterval, sizeFrom,
           sizeStep, flameUltimateDuration, dmgMulWhenElvol1)

private:
    Routine Act(Evolutions has) override {
        float size = Attributes.Size * (has[1] ? Tuning().RadiusIncreaseFireExplode : 1);
        for (size_t i = 0; i < (has[0] ? size_t(explodeNumber) : 1); i++) {
            // dmgMulWhenElvol1 holds additions, not factors: the default .5 and 1 make the blasts
            // 1.5 and 2 times as strong. Blasts past the end of the list, and the single blast
            // without has[0], get no addition.
            float more = has[0] && i < dmgMulWhenElvol1.size() ? dmgMulWhenElvol1[i] : 0;
            Strike strike = StrikeOf(SkillDmg() * (1 + more));
            strike.Force = Tuning().ForceFireExplode;
            strike.Burn = has[2];
            Sound::Play("explosion");
            float part = has[0] ? sizeFrom + sizeStep * float(i) : 1;
            BurstOn(*hero, has[3] ? *effFireExplodeUltimate : *effFireExplode, strike, GetSize(size * part));
            // The flames get `size` without `part`, so they have full size even under a small
            // first blast. Each blast lights its own, and `more` does not raise their damage.
            if (has[3])
                Ignite(*flameFireExplodeUltimate, hero->Position(), StrikeOf(GetBaseDmg()), GetSize(size),
                       GetDuration(flameUltimateDuration));
            co_await Seconds(has[0] ? explodeInterval : 0);
        }
    }
};
COMPONENT(AbilityFireExplode)

class AbilityIce : public AbilityCycle {
public:
    const Template *effIce = nullptr, *effSlow = nullptr, *effStorm = nullptr;
    float effSlowDuration = 3;
    FIELDS(effIce, effSlow, effStorm, effSlowDuration)

private:
    Routine Act(Evolutions has) override {
        // GetSize is applied once here for the blast, the slow ground and the storm. Passing the
        // result through it again would count its effect twice.
        float size = GetSize(Attributes.Size * (has[1] ? Tuning().SizeIce : 1));
        Strike strike = StrikeOf(SkillDmg());
        strike.Freeze = Attributes.Freeze;
        strike.Force = has[2] ? Tuning().ForceIce : 0;
        Sound::Play("freeze");
        BurstOn(*hero, *effIce, strike, size);
        if (has[0]) {
            // Spawned in the scene at the hero's current position and not through BurstOn, so the
            // ground stays behind when he walks on. The storm below goes with him.
            auto* ground = Pool::Spawn<SlowArea>(*effSlow, World::Scene());
            ground->Percent = Tuning().PerSlowIce;
            ground->Owner().SetWorldPosition(hero->Position());
            ground->Owner().Scale = {size, size};
            Pool::GiveBack(ground->Owner(), GetDuration(effSlowDuration));
        }
        if (has[3]) {
            Strike cold = StrikeOf(SkillDmg() * Tuning().IceStormDamageMul);
            cold.Freeze = Attributes.Freeze;
            auto& storm = BurstOn(*hero, *effStorm, cold, size);
            storm.Every = Tuning().IceStormAttackInterval;
            Pool::GiveBack(storm.Owner(), GetDuration(Tuning().SnowStormDestroyTime));
        }
        // Nothing above waits, so this line is what makes Act a coroutine. Without it the function
        // would end without returning a Routine.
        co_return;
    }
};
COMPONENT(AbilityIce)
}  // namespace
