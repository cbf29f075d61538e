#include "battle/enemies/Enemy.h"
#include "battle/enemies/TNT.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// Lobs something that bursts where it lands, and that is where the hero stood. A mark shows the place.
class LobbingEnemy : public Enemy {
public:
    const Template *bullet = nullptr, *alert = nullptr;
    Object* shoot = nullptr;  // the hand
    FIELDS(bullet, alert, shoot)

protected:
    struct Lob {
        float Seconds = 1, Height = 1, Power = 1, Size = 1;
        float SizeThrown = 1;  // of the thing itself; `Size` is that of its blast
        float Lasts = 0;       // seconds that what it leaves does
    };
    virtual Lob Numbers() const { return {}; }

    void TakeAim() {
        posTarget = GetTargetPosition();
        mark = SpawnMarker(*alert, posTarget, Numbers().Size);
    }
    Routine Attack() override {
        TakeAim();
        return Enemy::Attack();
    }
    void AttackEvent() override {
        Lob lob = Numbers();
        auto* thrown = Pool::Spawn<TNT>(*bullet, World::GetScene());
        thrown->Owner().SetWorldPosition(shoot->WorldPosition());
        thrown->Owner().Scale = Vec{1, 1} * lob.SizeThrown;
        thrown->Lasts = lob.Lasts;
        InitStrike(*thrown, lob.Power);
        thrown->Throw(posTarget, lob.Height, lob.Seconds, lob.Size);
        Pool::Release(*std::exchange(mark, nullptr), lob.Seconds);
    }
    void CleanUp() override {
        if (mark) Pool::Release(*mark);
    }

private:
    Point posTarget;
    Ref<Object> mark;  // until he throws
};
COMPONENT(LobbingEnemy, Enemy)

// Grenades. Each keeps a distance of his own.
class EnemySWAT : public LobbingEnemy {
    void GetData() override {
        Enemy::GetData();
        RangeAttack += MathExtension::Random(Tuning().RandomRangeEnemySWAT);
    }
    Lob Numbers() const override {
        return {.Seconds = Tuning().TimeJumpEnemySwat, .Height = Tuning().PowerJumpEnemySwat};
    }
};
COMPONENT(EnemySWAT, LobbingEnemy)

// Rockets. He aims only as he fires.
class EnemyCaptainSoldier : public LobbingEnemy {
    Lob Numbers() const override {
        const GameConfig& t = Tuning();
        return {.Seconds = t.EnemyCaptainSoldier_TimeRocketThrow,
                .Height = t.EnemyCaptainSoldier_ForceRocketThrow,
                .Power = t.EnemyCaptainSoldier_ExplosionDmgMul,
                .Size = t.EnemyCaptainSoldier_ExplosionSizeMul,
                .SizeThrown = t.EnemyCaptainSoldier_RocketSizeMul};
    }
    Routine Attack() override { return Enemy::Attack(); }
    void AttackEvent() override {
        TakeAim();
        LobbingEnemy::AttackEvent();
    }
};
COMPONENT(EnemyCaptainSoldier, LobbingEnemy)

// Flasks that leave a pool of acid, as he does himself when he dies.
class EnemyAccide : public LobbingEnemy {
public:
    const Template* zoneAccidePrefab = nullptr;
    FIELDS(zoneAccidePrefab)

private:
    Lob Numbers() const override {
        const GameConfig& t = Tuning();
        return {.Seconds = t.EnemyAccide_TimeBombThrow,
                .Height = t.EnemyAccide_ForceBombThrow,
                .Power = t.EnemyAccide_DmgMulAccidePerSecond,
                .Size = t.EnemyAccide_ExplosionAccideSizeMul,
                .SizeThrown = t.EnemyAccide_BombSizeMul,
                .Lasts = t.EnemyAccide_TimeExitExplosionAccide};
    }
    void SpawnRemains() override {
        const GameConfig& t = Tuning();
        TriggerBlast(zoneAccidePrefab, Position(), t.EnemyAccide_Die_DmgMulExplosionAccidePerSecond,
                     t.EnemyAccide_ExplosionAccideSizeMul, t.EnemyAccide_Die_TimeExitExplosionAccide);
    }
};
COMPONENT(EnemyAccide, LobbingEnemy)
