// Pip's own (hero 0): volleys at the nearest one in reach.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Burst.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/LockedTarget.h"
#include "engine/sound/Sound.h"
#include "save/Tuning.h"

namespace {
class HeroMaxAbility : public AbilityCycle {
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

    TitanForm AsTitan() const override { return TitanForm::Giant(); }

    // Looking for another one takes as long as a volley.
    Routine Act(Evolutions has) override {
        if (!CanKeepTarget(*hero, target, Tuning().MaxRadiusFindTarget)) {
            co_await FindEnemyNearest();
            co_return;
        }
        float way = (target->Position() - hero->Position()).AngleDegrees(), spread = Tuning().MaxBulletShotSpreadAngle;
        const Template* side = has[Piercing] ? bulletPrefab2 : bulletPrefab1;
        int volleys = Attributes.Number + (has[More] ? Tuning().MaxIncreaseBulletNumberElvolve3 : 0);
        for (int i = 0; i < volleys; i++) {
            Sound::Play("SFX/Max bắn đạn", Owner());
            if (has[ThreeWays]) Shoot(*side, way - spread, has);
            auto& bullet = Shoot(has[Ultimate] ? *bulletPrefabUltimate : *side, way, has);
            if (has[Ultimate]) bullet.HitCallback.Connect(*this, &HeroMaxAbility::Explode);
            if (has[ThreeWays]) Shoot(*side, way + spread, has);
            co_await Seconds(Tuning().MaxBulletShotInterval);
        }
    }

    Routine FindEnemyNearest() {
        for (;; co_await NextStep()) {
            target = Nearest(hero->Position(), Tuning().MaxRadiusFindTarget);
            if (target) co_return;
        }
    }

    Bullet& Shoot(const Template& looks, float way, const Evolutions& has) const {
        int targets =
            has[Piercing] ? Tuning().MaxBulletShotTargetHitNumberElvolve : Tuning().MaxBulletShotTargetHitNumber;
        auto& bullet = Bullet::Load(looks, Muzzle(), StrikeOf(GetBaseDmg()), targets, GetSize(1));
        bullet.Fly(way, Tuning().MaxBulletSpeed);
        return bullet;
    }

    void Explode(Collider& struck) {
        Point where = struck.Owner().WorldPosition();
        Overlap& blast =
            Burst(*explodeUltimate, where, PlainStrikeOf(GetBaseDmg() * MaxExplodeDmgMul), MaxExplodeRadiusUltimate);
        IgniteAfter(blast, *flameUltimate, StrikeOf(GetBaseDmg() * FlameDmgMul), FlameRadius, FlameTimeExit);
    }

    Ref<Human> target;
};
COMPONENT(HeroMaxAbility)
}  // namespace
