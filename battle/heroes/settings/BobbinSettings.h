/*
 * Combines two sources of values behind one set of functions: the member functions read fields
 * that each instance holds, while the static ones ask Tuning() at every call and so need no
 * instance.
 */
#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the clubs and clones in BobbinAbility.cpp. The code uses the functions, whose names are clearer than
// those that templates and tuning values use.
struct BobbinSettings {
    // The template pointers are null until they are set. The functions that return a reference
    // dereference them, so set each one before calling its function.
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;
    const Template* effLighting = nullptr;
    int number = 4;
    const Template *clonePrefab = nullptr, *stickPrefab = nullptr;
    float WukongCloneSpawnRate = 3, WukongCloneTimeExit = 3, WukongCloneRadiusSpawn = 5;
    float WukongCloneDmgDecrease = .2f, WukongCloneSizeAbilityMul = .6f;
    // Templates use these names, so renaming a field here breaks the match with them.
    FIELDS(bulletPrefab1, bulletPrefab2, effLighting, number, clonePrefab, stickPrefab, WukongCloneSpawnRate,
           WukongCloneDmgDecrease, WukongCloneTimeExit, WukongCloneRadiusSpawn, WukongCloneSizeAbilityMul)

    const Template& NormalClubs() const { return *bulletPrefab1; }
    const Template& BurningClubs() const { return *bulletPrefab2; }
    int ClubCount() const { return number; }
    static float InitialDelay() { return Tuning().WukongCycloneDelay; }     // seconds
    static float ClubDuration() { return Tuning().WukongCycloneExitTime; }  // seconds
    static float ClubSpeed() { return Tuning().WukongCycloneRotateSpeed; }  // see RotatingRing::Speed
    static float BurnDamageFactor() { return Tuning().WukongCycloneBurnDmgMul; }
    static float HeroSpeedBonus() { return Tuning().WukongCycloneMoveSpeedMul; }  // fraction

    const Template& Spark() const { return *effLighting; }
    // Half of the tuning value: 1 there gives a factor of .5 here.
    static float SparkDamageFactor() { return Tuning().WukongCycloneLightingDmgMul / 2; }
    static float SparkStunDuration() { return Tuning().WukongCycloneLightingStunDuration; }  // seconds

    const Template& Clone() const { return *clonePrefab; }
    float CloneInterval() const { return WukongCloneSpawnRate; }  // seconds between two clones
    float CloneDuration() const { return WukongCloneTimeExit; }   // seconds
    float CloneDistance() const { return WukongCloneRadiusSpawn; }
    const Template& StaffBlow() const { return *stickPrefab; }
    // The field holds the share of damage that is lost, so the default .2 gives a factor of .8.
    // Above 1, the factor would become negative.
    float StaffDamageFactor() const { return 1 - WukongCloneDmgDecrease; }
    float StaffSize() const { return WukongCloneSizeAbilityMul; }
};
