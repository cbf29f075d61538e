#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the owl star in BatShurikenAbility.cpp. The code uses the functions, whose names are clearer than those
// that templates and tuning values use.
struct BatShurikenSettings {
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;
    const Template* effExplode = nullptr;
    float UltimateSizeShurikenMul = 1.2f;
    FIELDS(bulletPrefab1, bulletPrefab2, effExplode, UltimateSizeShurikenMul)

    const Template& NormalStar() const { return *bulletPrefab1; }
    const Template& ExplodingStar() const { return *bulletPrefab2; }
    const Template& Explosion() const { return *effExplode; }
    float UltimateSize() const { return UltimateSizeShurikenMul; }
    static float Speed() { return Tuning().WeaponBatShuriken_MoveSpeed; }
    static float ThrowInterval() { return Tuning().WeaponBatShuriken_SpawnBetweenInterval; }  // seconds
    static float DamageFactor() { return Tuning().WeaponThorForce_DamageMul; }  // the same as for the thunder hammer
    static float ExplosionDamageFactor() { return Tuning().WeaponBatShuriken_ExplodeDamageMul; }
    static int NormalHitCount() { return Tuning().WeaponBatShuriken_TargetHitNumber; }
    static int PiercingHitCount() { return Tuning().WeaponBatShuriken_TargetHitNumberEvolve2; }

    static float Range() { return Tuning().WeaponBatShuriken_FindTargetRadius; }
    static int NormalTargetCount() { return Tuning().WeaponBatShuriken_TargetNumber; }
    static int IncreasedTargetCount() { return Tuning().WeaponBatShuriken_TargetNumberEvolve3; }
};
