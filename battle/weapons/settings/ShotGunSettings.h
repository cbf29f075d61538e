#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the scattergun in ShotGunAbility.cpp. The code uses the functions, whose names are clearer than those
// that templates and tuning values use.
struct ShotGunSettings {
    const Template *bulletPrefab = nullptr, *bulletPrefab2 = nullptr;
    float bulletRate = 8;
    float bulletOffsetAngle = 10;
    FIELDS(bulletPrefab, bulletPrefab2, bulletRate, bulletOffsetAngle)

    const Template& NormalPellet() const { return *bulletPrefab; }
    const Template& PiercingPellet() const { return *bulletPrefab2; }
    static int NormalHitCount() { return Tuning().WeaponShotGun_TargetHitNumber; }
    static int PiercingHitCount() { return Tuning().WeaponShotGun_TargetHitNumberElvo; }
    static float PelletSpeed() { return Tuning().WeaponShotGun_BulletSpeed; }
    static float SpreadAngle() { return Tuning().WeaponShotGun_SpreadAngle; }  // degrees between two pellets
    // A fan has one pellet in the middle, and this number of pellets on each side.
    static int PelletsPerSide(bool isWider) {
        return isWider ? Tuning().WeaponShotGun_SizeElvo : Tuning().WeaponShotGun_Size;
    }
    static int FanCount(bool shootsTwice) {
        return shootsTwice ? Tuning().WeaponShotGun_TurnElvo : Tuning().WeaponShotGun_Turn;
    }
    static float FanInterval() { return Tuning().WeaponShotGun_Delay; }  // seconds

    // Single pellets, which the ultimate shoots continuously.
    float SinglePelletInterval() const { return 1 / bulletRate; }         // seconds
    float MaxSinglePelletDeviation() const { return bulletOffsetAngle; }  // degrees
    static float SinglePelletSpeed() { return Tuning().WeaponShotGun_BulletSpeed_Ultimate; }
};
