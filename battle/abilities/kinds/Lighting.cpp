#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/AttackAppearance.h"
#include "battle/attacks/Blasts.h"
#include "battle/enemies/Enemy.h"
#include "battle/fight/StrikingAttack.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

namespace {
// Lightning that strikes nearby enemies one after the other. The spelling `Lighting` is fixed.
class AbilityLighting : public RepeatingAbility {
public:
    // a single bolt, a bolt with area damage, and the ultimate bolt
    const Template *effLighting = nullptr, *effLighting2 = nullptr, *effLighting3 = nullptr;
    float bossEliteDmgMul = .6f, heroAttackDmgMul = .6f;  // damage factors for these targets
    FIELDS(effLighting, effLighting2, effLighting3, bossEliteDmgMul, heroAttackDmgMul)

private:
    // `Sooner` only has a shorter cooldown, which is in the ability's table.
    enum Branch { Stunning, Sooner, Bursting };  // improvements that the player can choose

    Routine Activate(Evolutions evolutions) override {
        const std::vector<Ref<Collider>> targets = FindTargetsInRandomOrder(Tuning().RadiusLighting);
        if (targets.empty()) co_return;
        const int boltCount = Attributes.Number + (evolutions[Ultimate] ? Tuning().NumberLighting : 0);
        // The ultimate starts with a volley of simultaneous bolts, two more than there are targets. The volley is
        // smaller if there are more targets than bolts.
        const int boltsInFirstVolley = evolutions[Ultimate] ? int(targets.size()) + 2 : 1;
        for (int bolt = 0; bolt < boltCount; bolt++) {
            const size_t targetIndex = size_t(bolt) % targets.size();  // starts again after the last target
            if (targetIndex == 0) Sound::Play("lightning", Owner());
            if (Collider* target = targets[targetIndex]) StrikeTarget(*target, evolutions);
            const bool isNextBoltSimultaneous = bolt + 1 < boltsInFirstVolley;
            if (!isNextBoltSimultaneous) co_await Seconds(Tuning().DelayLighting);
        }
    }

    void StrikeTarget(Collider& target, const Evolutions& evolutions) const {
        const Point position = target.Owner().WorldPosition();
        const Strike strike = CreateBoltStrike(target, evolutions);
        const Template& prefab = GetPrefab(evolutions);
        const Object& bolt =
            evolutions[Bursting] ? SpawnBlast(prefab, position, strike).Owner() : ShowBolt(prefab, position, strike);
        const StrikingAttackScope attack(bolt);
        strike.ApplyTo(target, position);
    }

    Strike CreateBoltStrike(const Collider& target, const Evolutions& evolutions) const {
        const float hitsPerTarget = evolutions[Bursting] ? 2 : 1;  // the blast of a bursting bolt is a second hit
        const float targetFactor = SelectDamageFactor(target, bossEliteDmgMul, heroAttackDmgMul);
        Strike strike = MakeNonCriticalStrike(GetBaseDmg() * targetFactor / hitsPerTarget);
        strike.Stun = evolutions[Stunning] ? Tuning().StunLighting : 0;
        return strike;
    }

    static Object& ShowBolt(const Template& prefab, Point position, const Strike& strike) {
        Object& bolt = Pool::Spawn(prefab, World::GetScene());
        bolt.SetWorldPosition(position);
        UpdateAttackAppearance(bolt, strike);
        return bolt;
    }

    const Template& GetPrefab(const Evolutions& evolutions) const {
        if (evolutions[Ultimate]) return *effLighting3;
        return evolutions[Bursting] ? *effLighting2 : *effLighting;
    }
};
COMPONENT(AbilityLighting);
}  // namespace
