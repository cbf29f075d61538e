#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Charge.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// Ability of Bruno Pine (hero 7, working title SantaClaus): a series of fir trees that damage enemies in flight and
// explode on landing.
class HeroSantaClausAbility : public RepeatingAbility {
public:
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;  // a normal and a freezing tree
    const Template* leafPrefab = nullptr;                               // needles that trees of the ultimate scatter
    float ShootInterval = .6f;                                          // seconds between two trees
    FIELDS(bulletPrefab1, bulletPrefab2, leafPrefab, ShootInterval)

private:
    enum Branch { Icy, More, Fiery };  // improvements that the player can choose

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForTitanSizedAttack(); }

    Routine Activate(Evolutions evolutions) override {
        if (const Collider* target = FindRandomTarget()) {
            Direction direction(target->Owner().WorldPosition() - hero->Position());
            RunAbilityRoutine(ThrowTrees(direction, evolutions));
        }
        co_return;
    }

    // Chooses one of the first five enemies in range at random. Returns nullptr if there is none.
    Collider* FindRandomTarget() const {
        constexpr size_t maxCandidates = 5;
        std::vector<Ref<Collider>> candidates = FindTargetsInRadius(Tuning().SantaClaus_FindTargetRadius);
        if (candidates.size() > maxCandidates) candidates.resize(maxCandidates);
        return candidates.empty() ? nullptr : MathExtension::Random(candidates).Get();
    }

    Routine ThrowTrees(Direction direction, Evolutions evolutions) {
        float distance = Tuning().SantaClaus_BulletSpeed * Tuning().SantaClaus_BulletDestroyTime;
        Vec movement = direction * distance;
        int treeCount = Attributes.Number + (evolutions[More] ? Tuning().SantaClaus_IncreaseNumberTree : 0);
        for (int i = 0; i < treeCount; i++) {
            ThrowTree(GetProjectileOrigin() + movement, evolutions);
            Sound::Play("throw", Owner());
            co_await Seconds(ShootInterval);
        }
    }

    void ThrowTree(Point goal, const Evolutions& evolutions) {
        const Template& prefab = evolutions[Icy] ? *bulletPrefab2 : *bulletPrefab1;
        const float size = GetSize(evolutions[Ultimate] ? Tuning().SantaClaus_SizeTreeMulUltimate : 1);
        Charge& tree = Charge::Spawn(prefab, GetProjectileOrigin(), CreateExplosionStrike(evolutions), size);
        DamageTargetsInFlight(tree);
        if (evolutions[Fiery]) LeaveFireAfterExplosion(tree);
        if (evolutions[Ultimate]) tree.OnExploded.Connect(*this, &HeroSantaClausAbility::ScatterNeedles);
        tree.FlyTo(goal, Tuning().SantaClaus_BulletSpeed);
    }

    Strike CreateExplosionStrike(const Evolutions& evolutions) const {
        Strike strike = MakeNonCriticalStrike(GetBaseDmg() * Tuning().SantaClaus_ExplodeDmgMul);
        strike.Freeze = evolutions[Icy] ? Tuning().SantaClaus_IceFreezeTime : 0;
        return strike;
    }

    // Makes the flying tree damage all targets that the tree touches. A child object of the tree has a Bullet
    // component, which performs these hits.
    void DamageTargetsInFlight(Charge& tree) const {
        tree.Owner().FindComponentInChildren<Bullet>()->Set(MakeStrike(GetBaseDmg()), Bullet::UnlimitedHits);
    }

    void LeaveFireAfterExplosion(Charge& tree) const {
        const float fireDamage = GetBaseDmg() * Tuning().SantaClaus_FireDmgMul;
        tree.LeaveFireAfterExplosion(fireDamage, /*size=*/1, Tuning().SantaClaus_FireDuration);
    }

    void ScatterNeedles(const Point& position) {
        auto& config = Tuning();
        float angleStep = 360.f / float(config.SantaClaus_LeafNumber);
        for (int i = 0; i < config.SantaClaus_LeafNumber; i++) {
            Strike strike = MakeStrike(GetBaseDmg() * config.SantaClaus_LeafDmgMul);
            Bullet& needle = Bullet::Spawn(*leafPrefab, position, strike, /*maxHits=*/1);
            needle.Fly(angleStep * float(i), config.SantaClaus_BulletSpeed);
        }
    }
};
COMPONENT(HeroSantaClausAbility);
}  // namespace
