#pragma once
#include "engine/world/Template.h"

// Settings of the shock waves in DoughAbility.cpp. The code uses the functions, whose names are clearer than those that
// templates use.
struct DoughSettings {
    const Template* baseHulkJumpPrefab = nullptr;
    float baseHulkJumpDmgMul = 1, baseHulkJumpSizeMul = 1.2f;
    // Branch Crescendo: each shock wave of a series is stronger than the previous one.
    int evolution1_maxJumpReset = 3;
    float evolution1_jumpSizeIncrease = .4f, evolution1_jumpDmgIncrease = .4f;
    // Branch Aftershock
    const Template* evolution2_afterShockPrefab = nullptr;
    int evolution2_jumpCountSpawnAfterShock = 3;
    float evolution2_afterShockDmgMul = 1.4f, evolution2_afterShockTimeExit = 4;
    // Branch Stunning
    int evolution3_affectInJumpCount = 3;
    float evolution3_stunDuration = 3, evolution3_explodeForce = 50;
    // Ultimate: a star of explosions
    const Template* ultimate_hulkUltimatePrefab = nullptr;
    float ultimate_dmgMul = 1.2f, ultimate_sizeMul = 1.2f;
    int ultimate_affectInJumpCount = 4, ultimate_numberAngleJumpForce = 5, ultimate_numberForceSpawn = 5;
    float ultimate_distanceBtwForce = 2, ultimate_timeBtwForce = .4f;
    FIELDS(baseHulkJumpPrefab, baseHulkJumpDmgMul, baseHulkJumpSizeMul, evolution1_maxJumpReset,
           evolution1_jumpSizeIncrease, evolution1_jumpDmgIncrease, evolution2_afterShockPrefab,
           evolution2_jumpCountSpawnAfterShock, evolution2_afterShockDmgMul, evolution2_afterShockTimeExit,
           evolution3_stunDuration, evolution3_explodeForce, evolution3_affectInJumpCount, ultimate_hulkUltimatePrefab,
           ultimate_dmgMul, ultimate_sizeMul, ultimate_affectInJumpCount, ultimate_numberAngleJumpForce,
           ultimate_numberForceSpawn, ultimate_distanceBtwForce, ultimate_timeBtwForce)

    const Template& ShockWave() const { return *baseHulkJumpPrefab; }
    int JumpsPerSeries() const { return evolution1_maxJumpReset; }
    // `strength` is 0 without the branch Crescendo, otherwise the position in the series, which starts at 1.
    float ShockWaveSize(int strength) const {
        return baseHulkJumpSizeMul * (1 + evolution1_jumpSizeIncrease * float(strength));
    }
    float ShockWaveDamageFactor(int strength) const {
        return baseHulkJumpDmgMul * (1 + evolution1_jumpDmgIncrease * float(strength));
    }

    const Template& Aftershock() const { return *evolution2_afterShockPrefab; }
    int JumpsPerAftershock() const { return evolution2_jumpCountSpawnAfterShock; }
    float AftershockDamageFactor() const { return evolution2_afterShockDmgMul; }
    float AftershockDuration() const { return evolution2_afterShockTimeExit; }  // seconds

    int JumpsPerStun() const { return evolution3_affectInJumpCount; }
    float StunDuration() const { return evolution3_stunDuration; }  // seconds
    float StunPushForce() const { return evolution3_explodeForce; }

    const Template& Explosion() const { return *ultimate_hulkUltimatePrefab; }
    float ExplosionDamageFactor() const { return ultimate_dmgMul; }
    float ExplosionSize() const { return ultimate_sizeMul; }
    int JumpsPerStar() const { return ultimate_affectInJumpCount; }
    int RaysPerStar() const { return ultimate_numberAngleJumpForce; }
    int ExplosionsPerRay() const { return ultimate_numberForceSpawn; }
    float ExplosionSpacing() const { return ultimate_distanceBtwForce; }
    float ExplosionInterval() const { return ultimate_timeBtwForce; }  // seconds
};
