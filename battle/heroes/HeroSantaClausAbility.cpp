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
        constexpr size_t candidates = 5;
        auto targets = FindTargetsInRadius(Tuning().SantaClaus_FindTargetRadius);
        targets.resize(std::min(targets.size(), candidates));
        if (Collider* target = MathExtension::Random(targets))
            RunAbilityRoutine(ThrowTrees(Direction(target->Owner().WorldPosition() - hero->Position()), evolutions));
        co_return;
    }

    Routine ThrowTrees(Direction direction, Evolutions evolutions) {
        auto& config = Tuning();
        Vec movement = direction * (config.SantaClaus_BulletSpeed * config.SantaClaus_BulletDestroyTime);
        const Template& prefab = evolutions[Icy] ? *bulletPrefab2 : *bulletPrefab1;
        int treeCount = Attributes.Number + (evolutions[More] ? config.SantaClaus_IncreaseNumberTree : 0);
        for (int i = 0; i < treeCount; i++) {
            Strike strike = MakeNonCriticalStrike(GetBaseDmg() * config.SantaClaus_ExplodeDmgMul);
            strike.Freeze = evolutions[Icy] ? config.SantaClaus_IceFreezeTime : 0;
            float size = GetSize(evolutions[Ultimate] ? config.SantaClaus_SizeTreeMulUltimate : 1);
            Charge& tree = Charge::Spawn(prefab, GetProjectileOrigin(), strike, size);
            tree.Owner().FindComponentInChildren<Bullet>()->Set(MakeStrike(GetBaseDmg()), Bullet::UnlimitedHits);
            if (evolutions[Fiery])
                tree.LeaveFireAfterExplosion(GetBaseDmg() * config.SantaClaus_FireDmgMul, 1,
                                             config.SantaClaus_FireDuration);
            if (evolutions[Ultimate]) tree.OnExploded.Connect(*this, &HeroSantaClausAbility::ScatterNeedles);
            tree.FlyTo(GetProjectileOrigin() + movement, config.SantaClaus_BulletSpeed);
            Sound::Play("throw", Owner());
            co_await Seconds(ShootInterval);
        }
    }

    void ScatterNeedles(const Point& position) {
        auto& config = Tuning();
        for (int i = 0; i < config.SantaClaus_LeafNumber; i++)
            Bullet::Spawn(*leafPrefab, position, MakeStrike(GetBaseDmg() * config.SantaClaus_LeafDmgMul), 1)
                .Fly(360.f / float(config.SantaClaus_LeafNumber) * float(i), config.SantaClaus_BulletSpeed);
    }
};
COMPONENT(HeroSantaClausAbility)
}  // namespace
