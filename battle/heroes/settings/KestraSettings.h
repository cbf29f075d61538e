#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the letters in KestraAbility.cpp. Tuning values call a letter `BatmanBoomerang`. The code uses the
// functions, whose names are clearer.
struct KestraSettings {
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr, *bulletPrefab3 = nullptr,
                   *bulletPrefab4 = nullptr;
    const Template* flamePrefab = nullptr;
    float FlameTimeExit = 1.5f;
    float FlightTime = 1.5f;  // seconds
    float Reach = 5;          // maximum distance from the hero
    FIELDS(bulletPrefab1, bulletPrefab2, bulletPrefab3, bulletPrefab4, flamePrefab, FlameTimeExit, FlightTime, Reach)

    const Template& Letter(bool isBurning, bool isLarge) const {
        if (isBurning) return isLarge ? *bulletPrefab4 : *bulletPrefab2;
        return isLarge ? *bulletPrefab3 : *bulletPrefab1;
    }
    static int NormalLetterCount() { return Tuning().BatmanBoomerangNumber; }
    static int IncreasedLetterCount() { return Tuning().BatmanBoomerangNumberEvolve2; }

    float FlightDuration() const { return FlightTime; }  // seconds
    float MaxDistance() const { return Reach; }

    const Template& Flame() const { return *flamePrefab; }
    float FlameDuration() const { return FlameTimeExit; }  // seconds
    static float FlameDamageFactor() { return Tuning().BatmanBoomerangFlameDmgMul; }
    // The flames of large letters are larger and farther apart.
    static float FlameSpacing(bool isLarge) {
        return isLarge ? Tuning().BatmanBoomerangFlameDistanceEvolve3 : Tuning().BatmanBoomerangFlameDistance;
    }
    static float FlameSize(bool isLarge) {
        return isLarge ? Tuning().BatmanBoomerangFlameSizeEvolve3 : Tuning().BatmanBoomerangFlameSize;
    }
};
