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
        std::vector<Ref<Collider>> targets = FindTargetsInRandomOrder(Tuning().RadiusLighting);
        if (targets.empty()) co_return;
        int boltCount = Attributes.Number + (evolutions[Ultimate] ? Tuning().NumberLighting : 0);
        for (int boltIndex = 0; boltIndex < boltCount; boltIndex++) {
            size_t targetIndex = size_t(boltIndex) % targets.size();  // strikes the first targets again after the last
            if (targetIndex == 0) Sound::Play("lightning", Owner());
            if (Collider* target = targets[targetIndex]) StrikeTarget(*target, evolutions);
            // The ultimate strikes all targets at the same time. Further bolts follow with a delay.
            bool isNextBoltImmediate = evolutions[Ultimate] && boltIndex <= int(targets.size());
            if (!isNextBoltImmediate) co_await Seconds(Tuning().DelayLighting);
        }
    }

    void StrikeTarget(Collider& target, const Evolutions& evolutions) const {
        // A bursting bolt hits its target twice: with its blast and directly.
        float hitFactor = evolutions[Bursting] ? .5f : 1;
        float targetFactor = SelectDamageFactor(target, bossEliteDmgMul, heroAttackDmgMul);
        Strike strike = MakeNonCriticalStrike(GetBaseDmg() * targetFactor * hitFactor);
        strike.Stun = evolutions[Stunning] ? Tuning().StunLighting : 0;
        Point position = target.Owner().WorldPosition();
        if (evolutions[Bursting]) SpawnBlast(GetPrefab(evolutions), position, strike);
        else ShowBolt(GetPrefab(evolutions), position, strike.Level);
        strike.ApplyTo(target, position);
    }

    static void ShowBolt(const Template& prefab, Point position, int abilityLevel) {
        Object& bolt = Pool::Spawn(prefab, World::GetScene());
        bolt.SetWorldPosition(position);
        Grown::UpdateAttackAppearance(bolt, abilityLevel);
    }

    const Template& GetPrefab(const Evolutions& evolutions) const {
        if (evolutions[Ultimate]) return *effLighting3;
        return evolutions[Bursting] ? *effLighting2 : *effLighting;
    }
};
COMPONENT(AbilityLighting);
}  // namespace
