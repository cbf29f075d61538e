#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the fir trees in BrunoAbility.cpp. The code uses the functions, whose names are clearer than those that
// templates and tuning values use.
struct BrunoSettings {
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;
    const Template* leafPrefab = nullptr;
    float ShootInterval = .6f;
    FIELDS(bulletPrefab1, bulletPrefab2, leafPrefab, ShootInterval)

    const Template& NormalTree() const { return *bulletPrefab1; }
    const Template& FreezingTree() const { return *bulletPrefab2; }
    float ThrowInterval() const { return ShootInterval; }  // seconds between two trees
    static int AdditionalTrees() { return Tuning().SantaClaus_IncreaseNumberTree; }
    static float TargetSearchRadius() { return Tuning().SantaClaus_FindTargetRadius; }
    static float FlightSpeed() { return Tuning().SantaClaus_BulletSpeed; }
    static float FlightDuration() { return Tuning().SantaClaus_BulletDestroyTime; }  // seconds
    static float UltimateTreeSize() { return Tuning().SantaClaus_SizeTreeMulUltimate; }

    static float ExplosionDamageFactor() { return Tuning().SantaClaus_ExplodeDmgMul; }
    static float FreezeDuration() { return Tuning().SantaClaus_IceFreezeTime; }  // seconds
    static float FireDamageFactor() { return Tuning().SantaClaus_FireDmgMul; }
    static float FireDuration() { return Tuning().SantaClaus_FireDuration; }  // seconds

    const Template& Needle() const { return *leafPrefab; }
    static int NeedleCount() { return Tuning().SantaClaus_LeafNumber; }
    static float NeedleDamageFactor() { return Tuning().SantaClaus_LeafDmgMul; }
};
