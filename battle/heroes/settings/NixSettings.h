#pragma once
#include "engine/world/Template.h"

// Settings of the drones in NixAbility.cpp. The code uses the functions, whose names are clearer than those that
// templates use.
struct NixSettings {
    // Drones
    const Template* dronePrefab = nullptr;
    float slotRadius = 1.6f;        // distance from the hero
    float freeRadiusDroneMove = 1;  // how far each drone drifts from its position
    float baseDroneSizeMul = .7f;
    // Bullets
    const Template *bulletNormalPrefab = nullptr, *bulletXuyenPhaPrefab = nullptr, *bulletIcePrefab = nullptr;
    float baseRadiusDrone = 3;      // range
    float baseRateShootDrone = 10;  // shots per second
    float baseDroneBulletSpeed = 10, baseBulletDmgMul = .6f;
    float baseDecreaseDmgBossAndElite = .4f;  // lost share of the damage
    float baseDmgHeroAttackMul = .4f;         // factor
    // Branches
    int evolution1_MaxTargetLazer = 3;
    float evolution2_IncreaseRateCrit = 15;                        // percentage points
    float evolution3_slowDuration = 3, evolution3_slowValue = 30;  // seconds and percent
    // Ultimate
    const Template* straightXRayPrefab = nullptr;
    float ultimate_laserDmgMul = .5f, ultimate_cooldown = 3;
    FIELDS(dronePrefab, bulletNormalPrefab, bulletXuyenPhaPrefab, bulletIcePrefab, straightXRayPrefab, baseBulletDmgMul,
           baseRadiusDrone, baseRateShootDrone, baseDecreaseDmgBossAndElite, baseDmgHeroAttackMul, baseDroneSizeMul,
           baseDroneBulletSpeed, slotRadius, freeRadiusDroneMove, evolution1_MaxTargetLazer,
           evolution2_IncreaseRateCrit, evolution3_slowDuration, evolution3_slowValue, ultimate_laserDmgMul,
           ultimate_cooldown)

    const Template& Drone() const { return *dronePrefab; }
    float DroneSize() const { return baseDroneSizeMul; }
    float DistanceFromHero() const { return slotRadius; }
    float MaxDrift() const { return freeRadiusDroneMove; }
    float Range() const { return baseRadiusDrone; }

    const Template& Bullet(bool isPiercing, bool isIcy) const {
        if (isIcy) return *bulletIcePrefab;
        return isPiercing ? *bulletXuyenPhaPrefab : *bulletNormalPrefab;
    }
    float ShotInterval() const { return 1 / baseRateShootDrone; }  // seconds
    float BulletSpeed() const { return baseDroneBulletSpeed; }
    float BulletDamageFactor() const { return baseBulletDmgMul; }
    float EliteAndBossDamageFactor() const { return 1 - baseDecreaseDmgBossAndElite; }
    float HeroDamageFactor() const { return baseDmgHeroAttackMul; }
    int PiercingHitCount() const { return evolution1_MaxTargetLazer; }
    float AdditionalCritChance() const { return evolution2_IncreaseRateCrit; }  // percentage points
    float SlowdownFraction() const { return evolution3_slowValue / 100; }
    float SlowDuration() const { return evolution3_slowDuration; }  // seconds

    const Template& Beam() const { return *straightXRayPrefab; }
    float BeamDamageFactor() const { return ultimate_laserDmgMul; }
    float BeamCooldown() const { return ultimate_cooldown; }  // seconds
};
