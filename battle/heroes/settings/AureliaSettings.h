#pragma once
#include "engine/world/Template.h"

// Settings of the bells in AureliaAbility.cpp. Templates call a bell `Sword`, and a circle of bells `SwordMatrix`. The
// code uses the functions, whose names are clearer.
struct AureliaSettings {
    // The row of bells, which every attack drops.
    const Template* baseSwordAngelPrefab = nullptr;
    float baseSwordSize = 1;
    int baseSwordAngelNumber = 4;
    float baseSwordAngelRadiusLength = 6, baseSwordAngelDmgMul = 1.2f;
    float baseSwordSpawnTimeBtw = .2f, baseSwordDistanceBtw = .5f, baseSwordTimeFalling = .1f;
    // Branch LongerRow
    int evolution1_SwordNumberIncrease = 2;
    float evolution1_RadiusLengthIncrease = 3;
    // Branch Circle: a circle of bells at the end of each row.
    const Template* evolution3_SwordMatrixPrefab = nullptr;
    float evolution3_SwordMatrixDmgMul = 1.5f, evolution3_SwordMatrixSizeMul = .9f, evolution3_WaitForSwordMatrix = .3f;
    // Ultimate: after several attacks, a large bell and a large circle fall onto the hero's position.
    const Template *ultimate_SwordMatrixUltimatePrefab = nullptr, *ultimate_BigSwordAngelPrefab = nullptr;
    int ultimate_CountAttackToSpawnUltimate = 4;
    float ultimate_timeSpawnEff = 1;
    float ultimate_SwordMatrixDmgMul = 2, ultimate_SwordMatrixSize = 1.5f;
    float ultimate_BigSwordAngleDmgMul = 2, ultimate_BigSwordAngleSizeMul = 2, ultimate_TimeWaitSpawnBigSword = .6f;
    FIELDS(baseSwordAngelPrefab, baseSwordSize, baseSwordAngelNumber, baseSwordAngelRadiusLength, baseSwordAngelDmgMul,
           baseSwordSpawnTimeBtw, baseSwordDistanceBtw, baseSwordTimeFalling, evolution1_SwordNumberIncrease,
           evolution1_RadiusLengthIncrease, evolution3_SwordMatrixPrefab, evolution3_SwordMatrixDmgMul,
           evolution3_SwordMatrixSizeMul, evolution3_WaitForSwordMatrix, ultimate_SwordMatrixUltimatePrefab,
           ultimate_BigSwordAngelPrefab, ultimate_CountAttackToSpawnUltimate, ultimate_timeSpawnEff,
           ultimate_SwordMatrixDmgMul, ultimate_SwordMatrixSize, ultimate_BigSwordAngleDmgMul,
           ultimate_BigSwordAngleSizeMul, ultimate_TimeWaitSpawnBigSword)

    // What falls onto a position: a bell, or a circle of bells.
    struct BellAttack {
        const Template& Prefab;
        float DamageFactor, Size;
    };
    BellAttack BellOfRow() const { return {*baseSwordAngelPrefab, baseSwordAngelDmgMul, baseSwordSize}; }
    BellAttack CircleAfterRow() const {
        return {*evolution3_SwordMatrixPrefab, evolution3_SwordMatrixDmgMul, evolution3_SwordMatrixSizeMul};
    }
    BellAttack LargeBell() const {
        return {*ultimate_BigSwordAngelPrefab, ultimate_BigSwordAngleDmgMul, ultimate_BigSwordAngleSizeMul};
    }
    BellAttack LargeCircle() const {
        return {*ultimate_SwordMatrixUltimatePrefab, ultimate_SwordMatrixDmgMul, ultimate_SwordMatrixSize};
    }

    int BellsPerRow() const { return baseSwordAngelNumber; }
    int AdditionalBells() const { return evolution1_SwordNumberIncrease; }
    float Range() const { return baseSwordAngelRadiusLength; }
    float AdditionalRange() const { return evolution1_RadiusLengthIncrease; }
    float BellSpacing() const { return baseSwordDistanceBtw; }
    int AttacksPerLargeBell() const { return ultimate_CountAttackToSpawnUltimate; }
    // Seconds
    float BellInterval() const { return baseSwordSpawnTimeBtw; }
    float FallDuration() const { return baseSwordTimeFalling; }
    float CircleDelay() const { return evolution3_WaitForSwordMatrix; }
    float LargeBellDelay() const { return ultimate_TimeWaitSpawnBigSword; }
    float LargeCircleDelay() const { return ultimate_timeSpawnEff; }
};
