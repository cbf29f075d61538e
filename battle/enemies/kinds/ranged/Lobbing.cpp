#include "battle/enemies/Enemy.h"
#include "battle/enemies/TNT.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// An enemy that throws an explosive at the target's position in an arc. A marker shows where the explosive will land.
class LobbingEnemy : public Enemy {
public:
    const Template *bullet = nullptr, *alert = nullptr;
    Object* shoot = nullptr;  // the throwing hand
    FIELDS(bullet, alert, shoot)

protected:
    struct ThrowParams {
        float FlightTime = 1, Height = 1, DamageFactor = 1, BlastSize = 1;
        float ProjectileSize = 1;  // scale of the thrown object
        float Duration = 0;        // seconds for which the blast strikes repeatedly; 0 = strikes once
    };
    virtual ThrowParams GetThrowParams() const { return {}; }

    void AimAtTargetPosition() {
        aimPosition = GetTargetPosition();
        marker = SpawnMarker(*alert, aimPosition, GetThrowParams().BlastSize);
    }
    Routine Attack() override {
        AimAtTargetPosition();
        return Enemy::Attack();
    }
    void AttackEvent() override {
        ThrowParams params = GetThrowParams();
        auto* projectile = Pool::Spawn<TNT>(*bullet, World::GetScene());
        projectile->Owner().SetWorldPosition(shoot->WorldPosition());
        projectile->Owner().Scale = Vec{1, 1} * params.ProjectileSize;
        projectile->Lasts = params.Duration;
        InitStrike(*projectile, params.DamageFactor);
        projectile->Throw(aimPosition, params.Height, params.FlightTime, params.BlastSize);
        Object& landingMarker = *marker;
        marker = nullptr;
        Pool::Release(landingMarker, params.FlightTime);
    }
    void RemoveOwnedObjects() override {
        if (marker) Pool::Release(*marker);
    }

private:
    Point aimPosition;
    Ref<Object> marker;  // landing position; nullptr after the throw
};
COMPONENT(LobbingEnemy, Enemy)

// An enemy that throws grenades. Its attack range varies slightly.
class EnemySWAT : public LobbingEnemy {
    void GetData() override {
        Enemy::GetData();
        RangeAttack += MathExtension::Random(Tuning().RandomRangeEnemySWAT);
    }
    ThrowParams GetThrowParams() const override {
        return {.FlightTime = Tuning().TimeJumpEnemySwat, .Height = Tuning().PowerJumpEnemySwat};
    }
};
COMPONENT(EnemySWAT, LobbingEnemy)

// An enemy that fires rockets. It aims when it fires, not at the start of its attack animation.
class EnemyCaptainSoldier : public LobbingEnemy {
    ThrowParams GetThrowParams() const override {
        const GameConfig& config = Tuning();
        return {.FlightTime = config.EnemyCaptainSoldier_TimeRocketThrow,
                .Height = config.EnemyCaptainSoldier_ForceRocketThrow,
                .DamageFactor = config.EnemyCaptainSoldier_ExplosionDmgMul,
                .BlastSize = config.EnemyCaptainSoldier_ExplosionSizeMul,
                .ProjectileSize = config.EnemyCaptainSoldier_RocketSizeMul};
    }
    Routine Attack() override { return Enemy::Attack(); }
    void AttackEvent() override {
        AimAtTargetPosition();
        LobbingEnemy::AttackEvent();
    }
};
COMPONENT(EnemyCaptainSoldier, LobbingEnemy)

// An enemy that throws flasks of acid. Each flask leaves a pool of acid, and so does the enemy when it dies.
class EnemyAccide : public LobbingEnemy {
public:
    const Template* zoneAccidePrefab = nullptr;
    FIELDS(zoneAccidePrefab)

private:
    ThrowParams GetThrowParams() const override {
        const GameConfig& config = Tuning();
        return {.FlightTime = config.EnemyAccide_TimeBombThrow,
                .Height = config.EnemyAccide_ForceBombThrow,
                .DamageFactor = config.EnemyAccide_DmgMulAccidePerSecond,
                .BlastSize = config.EnemyAccide_ExplosionAccideSizeMul,
                .ProjectileSize = config.EnemyAccide_BombSizeMul,
                .Duration = config.EnemyAccide_TimeExitExplosionAccide};
    }
    void SpawnRemains() override {
        const GameConfig& config = Tuning();
        TriggerBlast(zoneAccidePrefab, Position(), config.EnemyAccide_Die_DmgMulExplosionAccidePerSecond,
                     config.EnemyAccide_ExplosionAccideSizeMul, config.EnemyAccide_Die_TimeExitExplosionAccide);
    }
};
COMPONENT(EnemyAccide, LobbingEnemy)
