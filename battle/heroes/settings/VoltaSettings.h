#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the rings in VoltaAbility.cpp. The code uses the functions, whose names are clearer than those that
// templates and tuning values use.
struct VoltaSettings {
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr, *bulletPrefab3 = nullptr,
                   *bulletPrefab4 = nullptr, *bulletPrefabUltimateBig = nullptr, *bulletPrefab4UltimateRed = nullptr;
    const Template* lightingUltimate = nullptr;
    float rateThunderUltimate = 50;  // percent
    FIELDS(bulletPrefab1, bulletPrefab2, bulletPrefab3, bulletPrefab4, bulletPrefabUltimateBig,
           bulletPrefab4UltimateRed, lightingUltimate, rateThunderUltimate)

    // The templates of the rings. They look different if the ring grows.
    const Template& LargeRing(bool isGrowing) const { return isGrowing ? *bulletPrefab2 : *bulletPrefab1; }
    const Template& SmallRing(bool isGrowing) const { return isGrowing ? *bulletPrefab4 : *bulletPrefab3; }
    const Template& UltimateRing(bool isGrowing) const {
        return isGrowing ? *bulletPrefab4UltimateRed : *bulletPrefabUltimateBig;
    }

    static float Radius() { return Tuning().ThorLightingRingBigSize; }
    static float LargerFactor() { return Tuning().ThorLightingRingSizeMul; }
    static float StrikeInterval() { return Tuning().ThorDealDamageInterval; }  // seconds
    // Factors that a growing ring reaches at its end.
    static float FinalSizeFactor() { return Tuning().ThorSizeOverTimeMul; }
    static float FinalDamageFactor() { return Tuning().ThorDmgOverTimeMul; }

    static float PulseDuration() { return Tuning().ThorUltimateOneSessionLoop; }  // seconds
    static float MaxPulseSize() { return Tuning().ThorUltimateMaxSizeScaleMul; }
    const Template& Lightning() const { return *lightingUltimate; }
    float LightningChance() const { return rateThunderUltimate / 100; }
    static float LightningDamageFactor() { return Tuning().ThorUltimateDmgMul; }
};
