#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/AttackAppearance.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/LockedTarget.h"
#include "battle/heroes/settings/PipSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"

namespace {
// Ability of Pip (hero 0): volleys of bullets at an enemy. Pip shoots at the same enemy until it dies or is out of
// range.
class PipAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { ThreeWays, Piercing, MoreVolleys };  // improvements that the player can choose

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForTitanSizedAttack(); }

    // Shoots at the current target. If there is none, only waits for a new target, so the first volley at this target
    // comes one cooldown later.
    Routine Activate(Evolutions evolutions) override {
        if (CanKeepTarget(*hero, target, settings.Range())) co_await ShootVolleys(evolutions);
        else co_await WaitForTarget();
    }

    Routine WaitForTarget() {
        target = FindEnemyNearest();
        while (!target) {
            co_await NextStep();
            target = FindEnemyNearest();
        }
    }

    Human* FindEnemyNearest() const { return FindNearestFighter(hero->Position(), settings.Range()); }

    // Shoots all volleys in the direction that the target has at the start.
    Routine ShootVolleys(Evolutions evolutions) {
        const float targetAngle = (target->Position() - hero->Position()).AngleDegrees();
        const int volleyCount = Attributes.Number + (evolutions[MoreVolleys] ? settings.AdditionalVolleys() : 0);
        for (int i = 0; i < volleyCount; i++) {
            Bullet& middleBullet = ShootVolley(targetAngle, evolutions);
            const bool isFirstVolley = i == 0;
            if (isFirstVolley) ShowWaveOfShot(middleBullet.Owner());
            co_await Seconds(settings.VolleyInterval());
        }
    }

    // Returns the bullet that flies towards the target. The branch `ThreeWays` adds a bullet on each side of it.
    Bullet& ShootVolley(float targetAngle, const Evolutions& evolutions) {
        Sound::Play("shot", Owner());
        if (evolutions[ThreeWays]) ShootNormalBullet(targetAngle - settings.SpreadAngle(), evolutions);
        Bullet& middleBullet = evolutions[Ultimate] ? ShootExplosiveBullet(targetAngle, evolutions)
                                                    : ShootNormalBullet(targetAngle, evolutions);
        if (evolutions[ThreeWays]) ShootNormalBullet(targetAngle + settings.SpreadAngle(), evolutions);
        return middleBullet;
    }

    Bullet& ShootNormalBullet(float angle, const Evolutions& evolutions) const {
        return Shoot(evolutions[Piercing] ? settings.PiercingBullet() : settings.NormalBullet(), angle, evolutions);
    }

    Bullet& ShootExplosiveBullet(float angle, const Evolutions& evolutions) {
        Bullet& bullet = Shoot(settings.ExplosiveBullet(), angle, evolutions);
        bullet.OnHit.Connect(*this, &PipAbility::Explode);
        return bullet;
    }

    Bullet& Shoot(const Template& bulletTemplate, float angle, const Evolutions& evolutions) const {
        const int hitCount = evolutions[Piercing] ? settings.PiercingHitCount() : settings.NormalHitCount();
        const Strike strike = MakeStrike(GetFullDamage());
        Bullet& bullet = Bullet::Spawn(bulletTemplate, GetProjectileOrigin(), strike, hitCount, GetSize());
        bullet.Fly(angle, settings.BulletSpeed());
        return bullet;
    }

    void Explode(Collider& hitTarget) {
        const Point position = hitTarget.Owner().WorldPosition();
        const Strike explosionStrike = MakeNonCriticalStrike(GetFullDamage() * settings.ExplosionDamageFactor());
        const Strike flameStrike = MakeStrike(GetFullDamage() * settings.FlameDamageFactor());
        Overlap& explosion = SpawnBlast(settings.Explosion(), position, explosionStrike, settings.ExplosionSize());
        SpawnFlamesAfterBlast(explosion, settings.Flames(), flameStrike,
                              {.Size = settings.FlameSize(), .Duration = settings.FlameDuration()});
    }

    PipSettings settings;
    Ref<Human> target;
};
using HeroMaxAbility = PipAbility;  // the name in template files
COMPONENT(HeroMaxAbility);
}  // namespace
