// Bolts that jump from one enemy to the next.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Grown.h"
#include "battle/enemies/Enemy.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

namespace {
class AbilityLighting : public AbilityCycle {
public:
    // A bolt alone; one that strikes all around too; the ultimate's.
    const Template *effLighting = nullptr, *effLighting2 = nullptr, *effLighting3 = nullptr;
    float bossEliteDmgMul = .6f, heroAttackDmgMul = .6f;
    FIELDS(effLighting, effLighting2, effLighting3, bossEliteDmgMul, heroAttackDmgMul)

private:
    enum Branch { Stunning, Sooner, Bursting };

    Routine Activate(Evolutions evolutions) override {
        int strikes = Attributes.Number + (evolutions[Ultimate] ? Tuning().NumberLighting : 0);
        auto targets = FindShuffledTargets(Tuning().RadiusLighting);
        for (int made = 0; made < strikes && !targets.empty(); made++) {
            size_t turn = size_t(made) % targets.size();
            if (turn == 0) Sound::Play("lightning", Owner());
            if (Collider* target = targets[turn]) Bolt(*target, evolutions);
            // The ultimate strikes all of them at once, and only then one by one.
            bool isAtOnce = evolutions[Ultimate] && made <= int(targets.size());
            if (!isAtOnce) co_await Seconds(Tuning().DelayLighting);
        }
    }

    // One that bursts strikes its target twice, with half its strength each time.
    void Bolt(Collider& target, const Evolutions& has) const {
        Point where = target.Owner().WorldPosition();
        Strike strike = MakeNonCriticalStrike(
            GetBaseDmg() * GetDamageFactor(target, bossEliteDmgMul, heroAttackDmgMul) * (has[Bursting] ? .5f : 1));
        strike.Stun = has[Stunning] ? Tuning().StunLighting : 0;
        const Template& looks = LookOf(has);
        if (has[Bursting]) {
            SpawnBlast(looks, where, strike);
        } else {
            Object& bolt = Pool::Spawn(looks, World::GetScene());
            bolt.SetWorldPosition(where);
            Grown::ShowAbilityLevel(bolt, strike.Level);
        }
        strike.ApplyTo(target, where);
    }

    const Template& LookOf(const Evolutions& has) const {
        if (has[Ultimate]) return *effLighting3;
        return has[Bursting] ? *effLighting2 : *effLighting;
    }
};
COMPONENT(AbilityLighting)
}  // namespace
