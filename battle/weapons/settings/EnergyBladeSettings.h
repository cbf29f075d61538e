#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the furnace blades in EnergyBladeAbility.cpp. Tuning values call this weapon `WeaponIronMan`. The code
// uses the functions, whose names are clearer.
struct EnergyBladeSettings {
    const Template *bulletPrefab3 = nullptr, *bulletPrefab4 = nullptr, *bulletPrefab5 = nullptr,
                   *bulletPrefab6 = nullptr, *bulletPrefab7 = nullptr, *flamePrefab = nullptr;
    float phoenixSpeed = 3, phoenixDmgMul = 1, phoenixDestroyTime = 5;
    float flameFireDistance = 1, flameTimeExit = .5f, flameSize = 1, flameDmgMul = .8f;
    FIELDS(bulletPrefab3, bulletPrefab4, bulletPrefab5, bulletPrefab6, bulletPrefab7, flamePrefab, phoenixSpeed,
           phoenixDmgMul, phoenixDestroyTime, flameFireDistance, flameTimeExit, flameSize, flameDmgMul)

    const Template& NormalBlade() const { return *bulletPrefab3; }
    const Template& IcyBlade() const { return *bulletPrefab4; }
    const Template& OutgoingBlade() const { return *bulletPrefab5; }   // of the branch Returning
    const Template& ReturningBlade() const { return *bulletPrefab6; }  // on its way back to the hero
    static float BladeSpeed() { return Tuning().WeaponIronMan_BulletSpeed; }
    static float BladeDuration() { return Tuning().WeaponIronMan_BulletDestroyTime; }  // seconds
    static int HitsPerBlade() { return Tuning().WeaponIronMan_BulletHitNumber; }
    static float SpreadAngle() { return Tuning().WeaponIronMan_BulletSpreadAngle; }  // degrees between two blades
    // Damage factors of the outer blades of a fan, of icy blades, and of blades on their way back.
    static float OuterDamageFactor() { return Tuning().WeaponIronMan_SpreadDamageMul; }
    static float IcyDamageFactor() { return Tuning().WeaponIronMan_OneMoreDamageMul; }
    static float ReturnDamageFactor() { return Tuning().WeaponIronMan_ReturnDamageMul; }
    static float FreezeDuration() { return Tuning().WeaponIronMan_IceFreezeTime; }  // seconds

    const Template& Phoenix() const { return *bulletPrefab7; }
    static float PhoenixRange() { return Tuning().RadiusLighting; }  // the same as for lightning bolts
    float PhoenixSpeed() const { return phoenixSpeed; }
    float PhoenixDamageFactor() const { return phoenixDmgMul; }
    float PhoenixDuration() const { return phoenixDestroyTime; }  // seconds

    const Template& Flame() const { return *flamePrefab; }
    float FlameDamageFactor() const { return flameDmgMul; }
    float FlameSpacing() const { return flameFireDistance; }
    float FlameSize() const { return flameSize; }
    float FlameDuration() const { return flameTimeExit; }  // seconds
};
