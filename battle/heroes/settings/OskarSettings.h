#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the rays in OskarAbility.cpp. The code uses the functions, whose names are clearer than those that
// templates and tuning values use.
struct OskarSettings {
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;
    const Template* effImpact = nullptr;
    FIELDS(bulletPrefab1, bulletPrefab2, effImpact)

    // The templates of the rays are one unit long.
    const Template& NormalRay() const { return *bulletPrefab1; }
    const Template& SlowingRay() const { return *bulletPrefab2; }
    const Template& Impact() const { return *effImpact; }
    static int UltimateRayCount() { return Tuning().IronmanMaxTargetNumber; }
    static float Range() { return Tuning().IronmanFindRadius; }
    static float LongRangeFactor() { return Tuning().IronmanFindRadiusMul; }
    static float HitInterval() { return Tuning().StepDmgIronMan; }  // seconds
    static float GrowthPerSecond() { return Tuning().IronmanScaleStepPerSecondEvolution1; }
    static float MaxStrength() { return Tuning().IronmanMaxScaleEvolution1; }
    static float SlowdownFraction() { return Tuning().IronmanSlowPercentMul; }
    static float SlowDuration() { return Tuning().IronmanSlowDuration; }  // seconds
};
