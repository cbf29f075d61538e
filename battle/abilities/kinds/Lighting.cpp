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
// Lightning that strikes nearby enemies one after the other.
class AbilityLighting : public RepeatingAbility {
public:
    // a single bolt, a bolt with area damage, and the ultimate bolt
    const Template *effLighting = nullptr, *effLighting2 = nullptr, *effLighting3 = nullptr;
    float bossEliteDmgMul = .6f, heroAttackDmgMul = .6f;
    FIELDS(effLighting, effLighting2, effLighting3, bossEliteDmgMul, heroAttackDmgMul)

private:
    enum Branch { Stunning, Sooner, Bursting };

    Routine Activate(Evolutions evolutions) override {
        int strikeCount = Attributes.Number + (evolutions[Ultimate] ? Tuning().NumberLighting : 0);
        auto targets = FindTargetsInRandomOrder(Tuning().RadiusLighting);
        for (int strikeIndex = 0; strikeIndex < strikeCount && !targets.empty(); strikeIndex++) {
            size_t targetIndex = size_t(strikeIndex) % targets.size();
            if (targetIndex == 0) Sound::Play("lightning", Owner());
            if (Collider* target = targets[targetIndex]) StrikeTarget(*target, evolutions);
            // The ultimate strikes all targets at the same time. Further bolts follow with a delay.
            bool isAtOnce = evolutions[Ultimate] && strikeIndex <= int(targets.size());
            if (!isAtOnce) co_await Seconds(Tuning().DelayLighting);
        }
    }

    // A bursting bolt hits its target twice, each time with half the damage.
    void StrikeTarget(Collider& target, const Evolutions& evolutions) const {
        Point position = target.Owner().WorldPosition();
        float targetFactor = SelectDamageFactor(target, bossEliteDmgMul, heroAttackDmgMul);
        float hitFactor = evolutions[Bursting] ? .5f : 1;
        Strike strike = MakeNonCriticalStrike(GetBaseDmg() * targetFactor * hitFactor);
        strike.Stun = evolutions[Stunning] ? Tuning().StunLighting : 0;
        const Template& prefab = GetPrefab(evolutions);
        if (evolutions[Bursting]) {
            SpawnBlast(prefab, position, strike);
        } else {
            Object& bolt = Pool::Spawn(prefab, World::GetScene());
            bolt.SetWorldPosition(position);
            Grown::UpdateAttackAppearance(bolt, strike.Level);
        }
        strike.ApplyTo(target, position);
    }

    const Template& GetPrefab(const Evolutions& evolutions) const {
        if (evolutions[Ultimate]) return *effLighting3;
        return evolutions[Bursting] ? *effLighting2 : *effLighting;
    }
};
COMPONENT(AbilityLighting)
}  // namespace
