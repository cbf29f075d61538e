// Those who shoot straight.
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
        posTarget = Target();
        gun->At(posTarget);
        return Enemy::Attack();
    }
    void AttackEvent() override {
        Point from = shoot->WorldPosition();
        Shoot(bullet, from, (posTarget - from).Degrees(), 1, SpeedBullet());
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

// Looses a fan of arrows: one straight at the hero, the others beside it, left and right in turn.
class EnemyHunter : public Enemy {
public:
    const Template* bulletHunter = nullptr;
    Object* shootPos = nullptr;
    FIELDS(bulletHunter, shootPos)

protected:
    void AttackEvent() override {
        const GameConfig& t = Tuning();
        Point from = shootPos->WorldPosition();
        float straight = (Target() - from).Degrees();
        for (int i = 0; i < t.EnemyHunter_AmountBullet; i++) {
            float aside = t.EnemyHunter_SpreadAngleBullet * float((i + 1) / 2 * (i % 2 ? 1 : -1));
            Shoot(bulletHunter, from, straight + aside, t.EnemyHunter_DmgBulletMul, t.EnemyHunter_SpeedBullet);
        }
    }
};
COMPONENT(EnemyHunter, Enemy)
