#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the whirling staff in StickWukongAbility.cpp. The code uses the functions, whose names are clearer than
// those that templates and tuning values use.
struct StickWukongSettings {
    const Template *stickPrefab = nullptr, *stick2Prefab = nullptr, *stick3Prefab = nullptr, *stick4Prefab = nullptr;
    const Template *stickBulletPrefab = nullptr, *flamePrefab = nullptr, *flameUltimatePrefab = nullptr;
    int numberIceUltimateShot = 6;
    FIELDS(stickPrefab, stick2Prefab, stick3Prefab, stick4Prefab, stickBulletPrefab, flamePrefab, flameUltimatePrefab,
           numberIceUltimateShot)

    const Template& Blow(bool isLarge, bool isUltimate) const {
        if (isUltimate) return isLarge ? *stick4Prefab : *stick3Prefab;
        return isLarge ? *stick2Prefab : *stickPrefab;
    }
    static int BlowsPerSpecialBlow() { return Tuning().WeaponStickWukong_Count; }

    const Template& Fire(bool isUltimate) const { return isUltimate ? *flameUltimatePrefab : *flamePrefab; }
    static float FireDamageFactor() { return Tuning().WeaponStickWukong_DmgFlame; }
    static float FireDuration() { return Tuning().WeaponStickWukong_ExitFlame; }  // seconds
    static float FireInterval() { return 2 * Tuning().CooldownFire; }  // seconds; strikes half as often as other fires

    const Template& IceShot() const { return *stickBulletPrefab; }
    int UltimateIceShotCount() const { return numberIceUltimateShot; }
    static float IceShotSpeed() { return Tuning().WeaponStickWukong_SpeedBullet; }
    static float IceShotDuration() { return Tuning().WeaponStickWukong_ExitBullet; }  // seconds
    static float FreezeDuration() { return Tuning().WeaponStickWukong_TimeIce; }      // seconds
};
