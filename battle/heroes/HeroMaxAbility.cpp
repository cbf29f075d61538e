#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/LockedTarget.h"
#include "engine/sound/Sound.h"
#include "save/Tuning.h"

namespace {
// Ability of Pip (hero 0): volleys of bullets at the nearest enemy.
class HeroMaxAbility : public RepeatingAbility {
public:
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr, *bulletPrefabUltimate = nullptr;
    const Template* explodeUltimate = nullptr;
    float MaxExplodeRadiusUltimate = 3, MaxExplodeDmgMul = .6f;
    const Template* flameUltimate = nullptr;
    float FlameRadius = 3, FlameTimeExit = 3, FlameDmgMul = .6f;
    FIELDS(bulletPrefab1, bulletPrefab2, bulletPrefabUltimate, explodeUltimate, MaxExplodeRadiusUltimate,
           MaxExplodeDmgMul, flameUltimate, FlameRadius, FlameTimeExit, FlameDmgMul)

private:
    enum Branch { ThreeWays, Piercing, More };

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::MakeTitanSized(); }

    // Each activation either selects a new target or shoots, so the first volley at a new target comes one cooldown
    // later.
    Routine Activate(Evolutions evolutions) override {
        if (!CanKeepTarget(*hero, target, Tuning().MaxRadiusFindTarget)) {
            co_await FindEnemyNearest();
            co_return;
        }
        float angle = (target->Position() - hero->Position()).AngleDegrees();
        float spreadAngle = Tuning().MaxBulletShotSpreadAngle;
        const Template* normalBullet = evolutions[Piercing] ? bulletPrefab2 : bulletPrefab1;
        int volleyCount = Attributes.Number + (evolutions[More] ? Tuning().MaxIncreaseBulletNumberElvolve3 : 0);
        for (int i = 0; i < volleyCount; i++) {
            Sound::Play("SFX/Max bắn đạn", Owner());
            if (evolutions[ThreeWays]) Shoot(*normalBullet, angle - spreadAngle, evolutions);
            const Template& centerBullet = evolutions[Ultimate] ? *bulletPrefabUltimate : *normalBullet;
            auto& bullet = Shoot(centerBullet, angle, evolutions);
            if (evolutions[Ultimate]) bullet.OnHit.Connect(*this, &HeroMaxAbility::Explode);
            if (evolutions[ThreeWays]) Shoot(*normalBullet, angle + spreadAngle, evolutions);
            co_await Seconds(Tuning().MaxBulletShotInterval);
        }
    }

    Routine FindEnemyNearest() {
        for (;;) {
            target = FindNearestFighter(hero->Position(), Tuning().MaxRadiusFindTarget);
            if (target) co_return;
            co_await NextStep();
        }
    }

    Bullet& Shoot(const Template& prefab, float angle, const Evolutions& evolutions) const {
        int targets =
            evolutions[Piercing] ? Tuning().MaxBulletShotTargetHitNumberElvolve : Tuning().MaxBulletShotTargetHitNumber;
        auto& bullet = Bullet::Spawn(prefab, GetProjectileOrigin(), MakeStrike(GetBaseDmg()), targets, GetSize());
        bullet.Fly(angle, Tuning().MaxBulletSpeed);
        return bullet;
    }

    void Explode(Collider& hitTarget) {
        Point position = hitTarget.Owner().WorldPosition();
        Overlap& blast = SpawnBlast(*explodeUltimate, position, MakeNonCriticalStrike(GetBaseDmg() * MaxExplodeDmgMul),
                                    MaxExplodeRadiusUltimate);
        SpawnFlamesAfterBlast(blast, *flameUltimate, MakeStrike(GetBaseDmg() * FlameDmgMul), FlameRadius,
                              FlameTimeExit);
    }

    Ref<Human> target;
};
COMPONENT(HeroMaxAbility)
}  // namespace
