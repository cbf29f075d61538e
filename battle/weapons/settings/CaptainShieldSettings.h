#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the round shield in CaptainShieldAbility.cpp. The code uses the functions, whose names are clearer than
// those that templates and tuning values use.
struct CaptainShieldSettings {
    const Template *shieldPrefab = nullptr, *fireShieldPrefab = nullptr, *iceShieldPrefab = nullptr;
    const Template* flamePrb = nullptr;
    float FlameTimeExit = 1;
    int numberShieldUltimate = 6;
    FIELDS(shieldPrefab, fireShieldPrefab, iceShieldPrefab, flamePrb, FlameTimeExit, numberShieldUltimate)

    const Template& NormalShield() const { return *shieldPrefab; }
    const Template& FieryShield() const { return *fireShieldPrefab; }
    const Template& IcyShield() const { return *iceShieldPrefab; }
    int UltimateShieldCount() const { return numberShieldUltimate; }
    static float Speed() { return Tuning().WeaponShieldCaptain_Force; }
    static float Duration() { return Tuning().WeaponShieldCaptain_Exit; }  // seconds
    static float GrowthPerBounce() { return Tuning().WeaponShieldCaptain_Size; }
    static float FreezeDuration() { return Tuning().WeaponShieldCaptain_TimeIce; }  // seconds

    const Template& Flame() const { return *flamePrb; }
    float FlameDuration() const { return FlameTimeExit; }                    // seconds
    static float FlameSpacing() { return Tuning().DistanceFireThrowKnife; }  // the same as for thrown swords
    static float FlameDamageFactor() { return Tuning().WeaponShieldCaptain_DmgFire; }
};
