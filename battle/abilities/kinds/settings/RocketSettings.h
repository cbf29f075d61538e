#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the rockets in Rocket.cpp. The code uses the functions, whose names are clearer than those that templates
// and tuning values use.
struct RocketSettings {
    const Template *straightRocket = nullptr, *straightRocketEl = nullptr, *straightRocket1 = nullptr;
    float moveSpeed = 10;
    float sizeEvo2 = 1.25f;
    int additionalRockets = 5;
    FIELDS(straightRocket, straightRocketEl, straightRocket1, moveSpeed, sizeEvo2, additionalRockets)

    const Template& NormalRocket() const { return *straightRocket; }
    const Template& LargeRocket() const { return *straightRocketEl; }
    const Template& UltimateRocket() const { return *straightRocket1; }
    float Speed() const { return moveSpeed; }
    float LargeSize() const { return sizeEvo2; }
    int AdditionalRockets() const { return additionalRockets; }
    static float LaunchInterval() { return Tuning().DelayRocket; }  // seconds
    static float Range() { return Tuning().RadiusRocket; }
    static float LongRangeFactor() { return Tuning().PerRadiusRocket; }
    static float FireDamageFactor() { return Tuning().Rocket_FlameDamageMul; }
    static float FireDuration() { return Tuning().Rocket_FlameDestroyTime; }  // seconds
};
