// Lightning that strikes nearby enemies one after the other.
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
    // a single bolt, a bolt with area damage, and the ultimate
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
            // The ultimate strikes all targets at once. Only its remaining bolts have a delay.
            bool isAtOnce = evolutions[Ultimate] && made <= int(targets.size());
            if (!isAtOnce) co_await Seconds(Tuning().DelayLighting);
        }
    }

    // A bursting bolt hits its target twice, each time with half the damage.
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
