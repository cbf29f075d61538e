#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Charge.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// Ability of Bruno Pine (hero 7): a series of fir trees that damage enemies in flight and explode on landing.
class HeroSantaClausAbility : public RepeatingAbility {
public:
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;  // a normal and a freezing tree
    const Template* leafPrefab = nullptr;                               // needles that trees of the ultimate scatter
    float ShootInterval = .6f;                                          // seconds between two trees
    FIELDS(bulletPrefab1, bulletPrefab2, leafPrefab, ShootInterval)

private:
    enum Branch { Icy, More, Fiery };

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::MakeTitanSized(); }

    Routine Activate(Evolutions evolutions) override {
        constexpr size_t maxCandidates = 5;
        std::vector<Ref<Collider>> candidates = FindTargetsInRadius(Tuning().SantaClaus_FindTargetRadius);
        if (candidates.size() > maxCandidates) candidates.resize(maxCandidates);
        if (Collider* target = MathExtension::Random(candidates)) {
            Direction direction(target->Owner().WorldPosition() - hero->Position());
            RunAbilityRoutine(ThrowTrees(direction, evolutions));
        }
        co_return;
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
        auto& config = Tuning();
        constexpr float fireSize = 1;
        Strike explosionStrike = MakeNonCriticalStrike(GetBaseDmg() * config.SantaClaus_ExplodeDmgMul);
        explosionStrike.Freeze = evolutions[Icy] ? config.SantaClaus_IceFreezeTime : 0;
        float size = GetSize(evolutions[Ultimate] ? config.SantaClaus_SizeTreeMulUltimate : 1);
        const Template& prefab = evolutions[Icy] ? *bulletPrefab2 : *bulletPrefab1;
        Charge& tree = Charge::Spawn(prefab, GetProjectileOrigin(), explosionStrike, size);
        // The tree also damages the targets that it touches in flight.
        tree.Owner().FindComponentInChildren<Bullet>()->Set(MakeStrike(GetBaseDmg()), Bullet::UnlimitedHits);
        if (evolutions[Fiery])
            tree.LeaveFireAfterExplosion(GetBaseDmg() * config.SantaClaus_FireDmgMul, fireSize,
                                         config.SantaClaus_FireDuration);
        if (evolutions[Ultimate]) tree.OnExploded.Connect(*this, &HeroSantaClausAbility::ScatterNeedles);
        tree.FlyTo(goal, config.SantaClaus_BulletSpeed);
    }

    void ScatterNeedles(const Point& position) {
        auto& config = Tuning();
        constexpr int maxHits = 1;
        float angleStep = 360.f / float(config.SantaClaus_LeafNumber);
        for (int i = 0; i < config.SantaClaus_LeafNumber; i++) {
            Strike strike = MakeStrike(GetBaseDmg() * config.SantaClaus_LeafDmgMul);
            Bullet& needle = Bullet::Spawn(*leafPrefab, position, strike, maxHits);
            needle.Fly(angleStep * float(i), config.SantaClaus_BulletSpeed);
        }
    }
};
COMPONENT(HeroSantaClausAbility);
}  // namespace
