#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the vampire in EnemyDraculaBoss.cpp. The code uses the functions, whose names are clearer than those that
// templates and tuning values use. Times are in seconds, angles in degrees, and sizes are factors.
struct DraculaBossSettings {
    const Template *bloodBulletPrefab = nullptr, *skill1_FlockBatPrefab = nullptr, *skill2_BloodBallPrefab = nullptr,
                   *skill3_Alert = nullptr;
    Object* posShootBallTrans = nullptr;
    FIELDS(bloodBulletPrefab, skill1_FlockBatPrefab, skill2_BloodBallPrefab, skill3_Alert, posShootBallTrans)

    const Template* BloodShot() const { return bloodBulletPrefab; }
    const Template* FlockOfBatsPrefab() const { return skill1_FlockBatPrefab; }
    const Template* BloodDrop() const { return skill2_BloodBallPrefab; }
    const Template* ChargeWarning() const { return skill3_Alert; }
    Object* ShotOrigin() const { return posShootBallTrans; }

    // Ordinary attack
    static float ShotDamageFactor() { return Tuning().EnemyDraculaBoss_BaseBloodBallDmgMul; }
    static float ShotSpeed() { return Tuning().EnemyDraculaBoss_BaseBloodBallSpeed; }
    static float ShotSize() { return Tuning().EnemyDraculaBoss_BaseBloodBallSizeMul; }

    // Bats
    static float BatsFirstDelay() { return Tuning().EnemyDraculaBoss_Skill1_TimeWaitToCast; }
    static float BatsCooldown() { return Tuning().EnemyDraculaBoss_Skill1_Cooldown; }
    static int FlockCount() { return Tuning().EnemyDraculaBoss_Skill1_NumberFlockBats; }
    static float FlockInterval() { return Tuning().EnemyDraculaBoss_Skill1_TimeBtwFlockBats; }
    static float BatHealthFactor() { return Tuning().EnemyDraculaBoss_Skill1_BatHp; }
    static float BatDamageFactor() { return Tuning().EnemyDraculaBoss_Skill1_BatDmgMul; }

    // Drops of blood
    static float DropsFirstDelay() { return Tuning().EnemyDraculaBoss_Skill2_TimeWaitToCast; }
    static float DropsCooldown() { return Tuning().EnemyDraculaBoss_Skill2_Cooldown; }
    static int DropCount() { return Tuning().EnemyDraculaBoss_Skill2_NumberOfBall; }
    static Vec DropDistanceRange() { return Tuning().EnemyDraculaBoss_Skill2_RadiusSpawnBall; }
    static float DropFlightDuration() { return Tuning().EnemyDraculaBoss_Skill2_TimeBallMoveToTarget; }
    static float DropFuseTime() { return Tuning().EnemyDraculaBoss_Skill2_TimeExitBall; }
    static float InitialDropSize() { return Tuning().EnemyDraculaBoss_Skill2_SizeOriginOfBall; }
    static float FinalDropSize() { return Tuning().EnemyDraculaBoss_Skill2_MaxSizeBall; }
    static float DropExplosionDamageFactor() { return Tuning().EnemyDraculaBoss_Skill2_BallDmgExplosionMul; }
    static float DropTouchDamageFactor() { return Tuning().EnemyDraculaBoss_Skill2_TouchBallDmgMul; }

    // Charging
    static float ChargesFirstDelay() { return Tuning().EnemyDraculaBoss_Skill3_TimeWaitToCast; }
    static float ChargesCooldown() { return Tuning().EnemyDraculaBoss_Skill3_Cooldown; }
    static int ChargeCount() { return Tuning().EnemyDraculaBoss_Skill3_NumberOfDash; }
    static float AimDuration() { return Tuning().EnemyDraculaBoss_Skill3_TimePrepareDash; }
    static float LockDuration() { return Tuning().EnemyDraculaBoss_Skill3_TimeWaitAfterDashing; }
    static float ChargeDuration() { return Tuning().EnemyDraculaBoss_Skill3_TimeDashing; }
    static float ChargeSpeed() { return Tuning().EnemyDraculaBoss_Skill3_SpeedDashing; }
    static float ChargeDamageFactor() { return Tuning().EnemyDraculaBoss_Skill3_DmgMul; }
};
