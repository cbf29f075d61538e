#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the volleys in PipAbility.cpp. `Max` is the hero's working title and does not mean "maximum". The code
// uses the functions, whose names are clearer than those that templates and tuning values use.
struct PipSettings {
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr, *bulletPrefabUltimate = nullptr;
    const Template *explodeUltimate = nullptr, *flameUltimate = nullptr;
    float MaxExplodeRadiusUltimate = 3, MaxExplodeDmgMul = .6f;
    float FlameRadius = 3, FlameTimeExit = 3, FlameDmgMul = .6f;
    FIELDS(bulletPrefab1, bulletPrefab2, bulletPrefabUltimate, explodeUltimate, MaxExplodeRadiusUltimate,
           MaxExplodeDmgMul, flameUltimate, FlameRadius, FlameTimeExit, FlameDmgMul)

    const Template& NormalBullet() const { return *bulletPrefab1; }
    const Template& PiercingBullet() const { return *bulletPrefab2; }
    const Template& ExplosiveBullet() const { return *bulletPrefabUltimate; }
    const Template& Explosion() const { return *explodeUltimate; }
    float ExplosionSize() const { return MaxExplodeRadiusUltimate; }
    float ExplosionDamageFactor() const { return MaxExplodeDmgMul; }
    const Template& Flames() const { return *flameUltimate; }
    float FlameSize() const { return FlameRadius; }
    float FlameDuration() const { return FlameTimeExit; }  // seconds
    float FlameDamageFactor() const { return FlameDmgMul; }

    static float Range() { return Tuning().MaxRadiusFindTarget; }
    static float BulletSpeed() { return Tuning().MaxBulletSpeed; }
    static float VolleyInterval() { return Tuning().MaxBulletShotInterval; }  // seconds
    static float SpreadAngle() { return Tuning().MaxBulletShotSpreadAngle; }  // degrees
    static int AdditionalVolleys() { return Tuning().MaxIncreaseBulletNumberElvolve3; }
    // How many targets a bullet can hit.
    static int NormalHitCount() { return Tuning().MaxBulletShotTargetHitNumber; }
    static int PiercingHitCount() { return Tuning().MaxBulletShotTargetHitNumberElvolve; }
};
