#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the thunder hammer in ThorForceAbility.cpp. The code uses the functions, whose names are clearer than
// those that templates and tuning values use.
struct ThorForceSettings {
    const Template* bulletPrefab1 = nullptr;
    FIELDS(bulletPrefab1)

    const Template& Hammer() const { return *bulletPrefab1; }
    static float Range() { return Tuning().WeaponThorForce_FindRadius; }
    static float MaxRandomDistance() { return Tuning().WeaponThorForce_HammerCicleRadius; }
    static float DamageFactor() { return Tuning().WeaponThorForce_DamageMul; }
    static float StrikeInterval() { return Tuning().WeaponThorForce_DamageStep; }  // seconds
    static float LongDuration() { return Tuning().WeaponThorForce_LiveDuration; }  // seconds
    static float StunDuration() { return Tuning().WeaponThorForce_StunDuration; }  // seconds

    static float LargeHammerSize() { return Tuning().WeaponThorForce_SizeBigHammerMulUltimate; }
    static float SmallHammerSize() { return Tuning().WeaponThorForce_SizeMiniHammerMulUltimate; }
    static int SmallHammerCount() { return Tuning().WeaponThorForce_NumberHammer; }
    static float SmallHammerDistance() { return Tuning().WeaponThorForce_MiniHammerRadiusUltimate; }
};
