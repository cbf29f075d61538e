// Enemies that throw explosives in an arc. LobbingEnemy contains the common attack, and the classes below it the
// parameters of each kind.
#include "battle/enemies/Enemy.h"
#include "battle/enemies/TNT.h"
#include "battle/enemies/Warning.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// An enemy that throws an explosive at the target's position in an arc. A marker shows where the explosive will land.
class LobbingEnemy : public Enemy {
public:
    const Template* bullet = nullptr;  // the explosive
    const Template* alert = nullptr;   // the marker at its landing position
    Object* shoot = nullptr;           // the throwing hand
    FIELDS(bullet, alert, shoot)

protected:
    struct ThrowParams {
        float FlightTime = 1;  // seconds
        float ArcHeight = 1;
        float DamageFactor = 1;
        float BlastSize = 1;
        float ProjectileSize = 1;       // scale of the thrown object
        float BlastDuration = 0;        // seconds for which the blast strikes repeatedly; 0 = strikes once
        bool AimsWhenThrowing = false;  // by default, the enemy aims earlier, at the start of its attack animation
    };
    virtual ThrowParams GetThrowParams() const { return {}; }

    // Starts the attack animation, which calls AttackEvent() at the moment of the throw.
    Routine Attack() override {
        const ThrowParams params = GetThrowParams();
        if (!params.AimsWhenThrowing) AimAtTargetPosition(params.BlastSize);
        return Enemy::Attack();
    }
    void AttackEvent() override {
        const ThrowParams params = GetThrowParams();
        if (params.AimsWhenThrowing) AimAtTargetPosition(params.BlastSize);
        ThrowProjectile(params);
        Warning::FillUp(*landingMarker, params.FlightTime);
        Pool::ReleaseAfter(*landingMarker, params.FlightTime);
        landingMarker = nullptr;  // the marker stays even if this enemy dies
    }
    // Called when the enemy dies. Its attack animation has ended then, so AttackEvent() does not follow.
    void CancelAttacks() override {
        if (landingMarker) Pool::Release(*landingMarker);
        landingMarker = nullptr;
    }

private:
    void AimAtTargetPosition(float blastSize) {
        aimPosition = GetTargetPosition();
        landingMarker = SpawnMarker(*alert, aimPosition, blastSize);
    }
    void ThrowProjectile(const ThrowParams& params) {
        const Point handPosition = shoot->WorldPosition();
        TNT& projectile = *Pool::Spawn<TNT>(*bullet, World::GetScene());
        projectile.Owner().SetWorldPosition(handPosition);
        projectile.Owner().Scale = Vec{1, 1} * params.ProjectileSize;
        projectile.BlastDuration = params.BlastDuration;
        InitStrike(projectile, params.DamageFactor);
        projectile.Throw(aimPosition, params.ArcHeight, params.FlightTime, params.BlastSize);
    }

    Point aimPosition;
    Ref<Object> landingMarker;  // nullptr after the throw
};
COMPONENT(LobbingEnemy, Enemy);

// An enemy that throws grenades. Its attack range varies slightly.
class EnemySWAT : public LobbingEnemy {
    void LoadStats() override {
        Enemy::LoadStats();
        RangeAttack += MathExtension::Random(Tuning().RandomRangeEnemySWAT);
    }
    ThrowParams GetThrowParams() const override {
        return {.FlightTime = Tuning().TimeJumpEnemySwat, .ArcHeight = Tuning().PowerJumpEnemySwat};
    }
};
COMPONENT(EnemySWAT, LobbingEnemy);

// An enemy that fires rockets.
class EnemyCaptainSoldier : public LobbingEnemy {
    ThrowParams GetThrowParams() const override {
        const GameConfig& config = Tuning();
        return {.FlightTime = config.EnemyCaptainSoldier_TimeRocketThrow,
                .ArcHeight = config.EnemyCaptainSoldier_ForceRocketThrow,
                .DamageFactor = config.EnemyCaptainSoldier_ExplosionDmgMul,
                .BlastSize = config.EnemyCaptainSoldier_ExplosionSizeMul,
                .ProjectileSize = config.EnemyCaptainSoldier_RocketSizeMul,
                .AimsWhenThrowing = true};
    }
};
COMPONENT(EnemyCaptainSoldier, LobbingEnemy);

// An enemy that throws flasks of acid, which the tables call "accide". Each flask leaves a pool of acid, and so does
// the enemy when it dies.
class EnemyAccide : public LobbingEnemy {
public:
    const Template* zoneAccidePrefab = nullptr;
    FIELDS(zoneAccidePrefab)

private:
    ThrowParams GetThrowParams() const override {
        const GameConfig& config = Tuning();
        return {.FlightTime = config.EnemyAccide_TimeBombThrow,
                .ArcHeight = config.EnemyAccide_ForceBombThrow,
                .DamageFactor = config.EnemyAccide_DmgMulAccidePerSecond,
                .BlastSize = config.EnemyAccide_ExplosionAccideSizeMul,
                .ProjectileSize = config.EnemyAccide_BombSizeMul,
                .BlastDuration = config.EnemyAccide_TimeExitExplosionAccide};
    }
    void SpawnRemains() override {
        SpawnDamageArea({.Area = zoneAccidePrefab,
                         .Position = Position(),
                         .DamageFactor = Tuning().EnemyAccide_Die_DmgMulExplosionAccidePerSecond,
                         .Size = Tuning().EnemyAccide_ExplosionAccideSizeMul},
                        Tuning().EnemyAccide_Die_TimeExitExplosionAccide);
    }
};
COMPONENT(EnemyAccide, LobbingEnemy);
