#include "battle/enemies/Enemy.h"
#include "engine/view/Puppet.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// An enemy that aims a gun and then shoots. The shot misses if the target has moved since the enemy aimed.
class GunEnemy : public Enemy {
public:
    const Template* bullet = nullptr;
    Aim* gun = nullptr;
    Object* shoot = nullptr;  // muzzle of the gun
    FIELDS(bullet, gun, shoot)

protected:
    virtual float GetBulletSpeed() const { return 0; }
    Routine Attack() override {
        aimPosition = GetTargetPosition();
        gun->AimAt(aimPosition);
        return Enemy::Attack();
    }
    void AttackEvent() override {
        const Point muzzlePosition = shoot->WorldPosition();
        Shoot({.Bullet = bullet,
               .Origin = muzzlePosition,
               .Angle = (aimPosition - muzzlePosition).AngleDegrees(),
               .Speed = GetBulletSpeed()});
    }

private:
    Point aimPosition;
};

COMPONENT(GunEnemy, Enemy);

// A policeman. Its attack range varies slightly.
class EnemyPolice : public GunEnemy {
    float GetBulletSpeed() const override { return Tuning().SpeedBulletEnemyPolice; }
    void LoadStats() override {
        Enemy::LoadStats();
        RangeAttack += MathExtension::Random(Tuning().RandomRangeEnemyPolice);
    }
};
class EnemyCowboys : public GunEnemy {
    float GetBulletSpeed() const override { return Tuning().EnemyCowboys_SpeedBullet; }
};
COMPONENT(EnemyPolice, GunEnemy);
COMPONENT(EnemyCowboys, GunEnemy);
