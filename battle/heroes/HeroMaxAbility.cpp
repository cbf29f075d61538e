#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/AttackAppearance.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/LockedTarget.h"
#include "engine/sound/Sound.h"
#include "save/Tuning.h"

namespace {
// Ability of Pip (hero 0, working title Max): volleys of bullets at the nearest enemy. The prefix `Max` of tuning
// values refers to the working title. It does not mean "maximum".
class HeroMaxAbility : public RepeatingAbility {
public:
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;  // a normal and a piercing bullet
    // Ultimate: bullets that explode and leave flames.
    const Template* bulletPrefabUltimate = nullptr;
    const Template* explodeUltimate = nullptr;
    float MaxExplodeRadiusUltimate = 3, MaxExplodeDmgMul = .6f;
    const Template* flameUltimate = nullptr;
    float FlameRadius = 3, FlameTimeExit = 3, FlameDmgMul = .6f;
    FIELDS(bulletPrefab1, bulletPrefab2, bulletPrefabUltimate, explodeUltimate, MaxExplodeRadiusUltimate,
           MaxExplodeDmgMul, flameUltimate, FlameRadius, FlameTimeExit, FlameDmgMul)

private:
    enum Branch { ThreeWays, Piercing, More };

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForTitanSizedAttack(); }

    // Shoots at the current target. If there is none, only waits for a new target, so the first volley at this target
    // comes one cooldown later.
    Routine Activate(Evolutions evolutions) override {
        const bool hasTarget = CanKeepTarget(*hero, target, Tuning().MaxRadiusFindTarget);
        if (hasTarget) co_await ShootVolleys((target->Position() - hero->Position()).AngleDegrees(), evolutions);
        else co_await FindEnemyNearest();
    }

    // Waits until an enemy is in range, and selects it as the target.
    Routine FindEnemyNearest() {
        for (;;) {
            target = FindNearestFighter(hero->Position(), Tuning().MaxRadiusFindTarget);
            if (target) co_return;
            co_await NextStep();
        }
    }

    Routine ShootVolleys(float targetAngle, Evolutions evolutions) {
        const int volleyCount = Attributes.Number + (evolutions[More] ? Tuning().MaxIncreaseBulletNumberElvolve3 : 0);
        const float spreadAngle = Tuning().MaxBulletShotSpreadAngle;
        for (int i = 0; i < volleyCount; i++) {
            Bullet& middleBullet = ShootVolley(targetAngle, spreadAngle, evolutions);
            const bool isFirstVolley = i == 0;
            if (isFirstVolley) ShowWaveOfShot(middleBullet.Owner());
            co_await Seconds(Tuning().MaxBulletShotInterval);
        }
    }

    // Returns the bullet that flies towards the target.
    Bullet& ShootVolley(float targetAngle, float spreadAngle, const Evolutions& evolutions) {
        Sound::Play("shot", Owner());
        if (evolutions[ThreeWays]) ShootNormalBullet(targetAngle - spreadAngle, evolutions);
        Bullet& middleBullet = evolutions[Ultimate] ? ShootExplosiveBullet(targetAngle, evolutions)
                                                    : ShootNormalBullet(targetAngle, evolutions);
        if (evolutions[ThreeWays]) ShootNormalBullet(targetAngle + spreadAngle, evolutions);
        return middleBullet;
    }

    Bullet& ShootNormalBullet(float angle, const Evolutions& evolutions) const {
        return Shoot(evolutions[Piercing] ? *bulletPrefab2 : *bulletPrefab1, angle, evolutions);
    }

    Bullet& ShootExplosiveBullet(float angle, const Evolutions& evolutions) {
        Bullet& bullet = Shoot(*bulletPrefabUltimate, angle, evolutions);
        bullet.OnHit.Connect(*this, &HeroMaxAbility::Explode);
        return bullet;
    }

    Bullet& Shoot(const Template& prefab, float angle, const Evolutions& evolutions) const {
        int maxHits =
            evolutions[Piercing] ? Tuning().MaxBulletShotTargetHitNumberElvolve : Tuning().MaxBulletShotTargetHitNumber;
        Bullet& bullet = Bullet::Spawn(prefab, GetProjectileOrigin(), MakeStrike(GetBaseDmg()), maxHits, GetSize());
        bullet.Fly(angle, Tuning().MaxBulletSpeed);
        return bullet;
    }

    void Explode(Collider& hitTarget) {
        Point position = hitTarget.Owner().WorldPosition();
        Strike explosionStrike = MakeNonCriticalStrike(GetBaseDmg() * MaxExplodeDmgMul);
        Strike flameStrike = MakeStrike(GetBaseDmg() * FlameDmgMul);
        Overlap& explosion = SpawnBlast(*explodeUltimate, position, explosionStrike, MaxExplodeRadiusUltimate);
        SpawnFlamesAfterBlast(explosion, *flameUltimate, flameStrike, FlameRadius, FlameTimeExit);
    }

    Ref<Human> target;
};
COMPONENT(HeroMaxAbility);
}  // namespace
