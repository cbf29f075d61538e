#include "battle/abilities/AbstractAbility.h"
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
    const Template *normalBullet = nullptr, *piercingBullet = nullptr;
    // Ultimate: bullets that explode and leave flames.
    const Template* explosiveBullet = nullptr;
    const Template* explosionPrefab = nullptr;
    float explosionSize = 3, explosionDamageFactor = .6f;
    const Template* flamePrefab = nullptr;
    float flameSize = 3, flameDuration = 3, flameDamageFactor = .6f;
    FIELDS(StoredAs("bulletPrefab1") = normalBullet, StoredAs("bulletPrefab2") = piercingBullet,
           StoredAs("bulletPrefabUltimate") = explosiveBullet, StoredAs("explodeUltimate") = explosionPrefab,
           StoredAs("MaxExplodeRadiusUltimate") = explosionSize, StoredAs("MaxExplodeDmgMul") = explosionDamageFactor,
           StoredAs("flameUltimate") = flamePrefab, StoredAs("FlameRadius") = flameSize,
           StoredAs("FlameTimeExit") = flameDuration, StoredAs("FlameDmgMul") = flameDamageFactor)

private:
    enum Branch { ThreeWays, Piercing, More };

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForTitanSizedAttack(); }

    // Shoots at the current target. If there is none, only waits for a new target, so the first volley at this target
    // comes one cooldown later.
    Routine Activate(Evolutions evolutions) override {
        const float range = Tuning().MaxRadiusFindTarget;
        if (CanKeepTarget(*hero, target, range)) {
            co_await ShootVolleys((target->Position() - hero->Position()).AngleDegrees(), evolutions);
            co_return;
        }
        target = FindNearestFighter(hero->Position(), range);
        while (!target) {
            co_await NextStep();
            target = FindNearestFighter(hero->Position(), range);
        }
    }

    Routine ShootVolleys(float targetAngle, Evolutions evolutions) {
        const int volleyCount = Attributes.Number + (evolutions[More] ? Tuning().MaxIncreaseBulletNumberElvolve3 : 0);
        const float spreadAngle = Tuning().MaxBulletShotSpreadAngle;
        for (int i = 0; i < volleyCount; i++) {
            ShootVolley(targetAngle, spreadAngle, evolutions);
            co_await Seconds(Tuning().MaxBulletShotInterval);
        }
    }

    void ShootVolley(float targetAngle, float spreadAngle, const Evolutions& evolutions) {
        Sound::Play("shot", Owner());
        if (evolutions[ThreeWays]) ShootNormalBullet(targetAngle - spreadAngle, evolutions);
        if (evolutions[Ultimate]) ShootExplosiveBullet(targetAngle, evolutions);
        else ShootNormalBullet(targetAngle, evolutions);
        if (evolutions[ThreeWays]) ShootNormalBullet(targetAngle + spreadAngle, evolutions);
    }

    void ShootNormalBullet(float angle, const Evolutions& evolutions) const {
        Shoot(evolutions[Piercing] ? *piercingBullet : *normalBullet, angle, evolutions);
    }

    void ShootExplosiveBullet(float angle, const Evolutions& evolutions) {
        Bullet& bullet = Shoot(*explosiveBullet, angle, evolutions);
        bullet.OnHit.Connect(*this, &HeroMaxAbility::Explode);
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
        Strike explosionStrike = MakeNonCriticalStrike(GetBaseDmg() * explosionDamageFactor);
        Strike flameStrike = MakeStrike(GetBaseDmg() * flameDamageFactor);
        Overlap& explosion = SpawnBlast(*explosionPrefab, position, explosionStrike, explosionSize);
        SpawnFlamesAfterBlast(explosion, *flamePrefab, flameStrike, flameSize, flameDuration);
    }

    Ref<Human> target;
};
COMPONENT(HeroMaxAbility);
}  // namespace
