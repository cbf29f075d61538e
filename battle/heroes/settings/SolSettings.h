#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the beam in SolAbility.cpp. Tuning values call it `GokuKamehameha`. The code uses the functions, whose
// names are clearer.
struct SolSettings {
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;
    FIELDS(bulletPrefab1, bulletPrefab2)

    const Template& NormalBeam() const { return *bulletPrefab1; }
    const Template& BurningBeam() const { return *bulletPrefab2; }
    static float InitialDelay() { return Tuning().GokuDelayKamehameha; }          // seconds
    static float BeamDuration() { return Tuning().GokuKamehamehaDuration; }       // seconds
    static float StrikeInterval() { return 2 * Tuning().GokuKamehamehaDmgStep; }  // seconds
    static float BurnDamageFactor() { return Tuning().GokuBurnDmgMul; }
    static float SlowdownFraction() { return Tuning().GokuKamehamehaSlowPercent; }
    static float SlowDuration() { return Tuning().GokuKamehamehaSlowDuration; }  // seconds
    // Seconds between burning and slowing, if a beam has both effects.
    static float EffectChangeInterval() { return Tuning().GokuSwitchInterval; }
};
