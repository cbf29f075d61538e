#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the bombs in Bomb.cpp. The code uses the functions, whose names are clearer than those that templates and
// tuning values use.
struct BombSettings {
    const Template *bombNormalPrefab = nullptr, *bombIcePrefab = nullptr, *bombUltimatePrefab = nullptr;
    const Template* gamaPrefab = nullptr;
    float radius = 2.5f;
    FIELDS(bombNormalPrefab, bombIcePrefab, bombUltimatePrefab, gamaPrefab, radius)

    const Template& NormalBomb() const { return *bombNormalPrefab; }
    const Template& IcyBomb() const { return *bombIcePrefab; }
    const Template& UltimateBomb() const { return *bombUltimatePrefab; }
    static float FuseTime() { return Tuning().ExitBomb; }  // seconds
    static float LargeBombSize() { return Tuning().SizeBomb; }
    static float LargeBombSpacingFactor() { return Tuning().DistanceBomb; }
    static float IcyDamageFactor() { return Tuning().PerDmgBomb; }
    static float FreezeDuration() { return Tuning().FreezeTimeBomb; }  // seconds

    // The splinters that the bombs of the ultimate scatter.
    const Template& Splinter() const { return *gamaPrefab; }
    float SplinterStartDistance() const { return radius; }  // from the explosion
    static int SplinterCount() { return Tuning().NumberGamaUltimate; }
    static float SplinterSpeed() { return Tuning().Bomb_Gama_Speed; }
    static float SplinterDuration() { return Tuning().Bomb_Gama_TimeExit; }  // seconds
    static float SplinterDamageFactor() { return Tuning().Bomb_Gama_PerDmg; }
};
