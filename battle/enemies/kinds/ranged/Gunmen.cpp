#include "battle/enemies/Enemy.h"
#include "engine/view/Puppet.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// Points a gun at the hero and fires at where he stood then.
class GunEnemy : public Enemy {
public:
    const Template* bullet = nullptr;
    Aim* gun = nullptr;
    Object* shoot = nullptr;  // its muzzle
    FIELDS(bullet, gun, shoot)

protected:
    virtual float SpeedBullet() const { return 0; }
    Routine Attack() override {
        posTarget = GetTargetPosition();
        gun->AimAt(posTarget);
        return Enemy::Attack();
    }
    void AttackEvent() override {
        Point from = shoot->WorldPosition();
        Shoot(bullet, from, (posTarget - from).AngleDegrees(), 1, SpeedBullet());
    }

private:
    Point posTarget;
};

COMPONENT(GunEnemy, Enemy)

// Each keeps a distance of his own.
class EnemyPolice : public GunEnemy {
    float SpeedBullet() const override { return Tuning().SpeedBulletEnemyPolice; }
    void GetData() override {
        Enemy::GetData();
        RangeAttack += MathExtension::Random(Tuning().RandomRangeEnemyPolice);
    }
};
class EnemyCowboys : public GunEnemy {
    float SpeedBullet() const override { return Tuning().EnemyCowboys_SpeedBullet; }
};
COMPONENT(EnemyPolice, GunEnemy)
COMPONENT(EnemyCowboys, GunEnemy)
