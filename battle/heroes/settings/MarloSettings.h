#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the waves in MarloAbility.cpp. The code uses the functions, whose names are clearer than those that
// templates and tuning values use.
struct MarloSettings {
    const Template *tidalWaves = nullptr, *bigTidalWave = nullptr;
    float BigWaveFrom = -15, BigWaveTo = 50;
    FIELDS(tidalWaves, bigTidalWave, BigWaveFrom, BigWaveTo)

    static float Cooldown() { return Tuning().DelaySkillTidalWave; }                 // seconds
    static float CooldownReduction() { return Tuning().ValueSubtractCoolDownWave; }  // seconds

    const Template& Wave() const { return *tidalWaves; }
    static float WaveInterval() { return Tuning().DelaySpawnPerWave; }  // seconds between two waves
    static float WaveSpeed() { return Tuning().MoveSpeedWave; }
    static float WaveDuration() { return Tuning().TimeExists; }            // seconds
    static float AdditionalDuration() { return Tuning().ValuePlusRange; }  // seconds
    static float LargeWaveSize() { return Tuning().ScaleSizeWave; }
    static float Range() { return Tuning().RadiusTidelWaves; }

    const Template& GiantWave() const { return *bigTidalWave; }
    static int WavesPerGiantWave() { return Tuning().ValueCanSpawnBigWave; }
    static float GiantWaveDamageFactor() { return Tuning().DamageBigTidalWave; }
    static float GiantWaveStunDuration() { return Tuning().StunTidalWave; }     // seconds
    static float GiantWaveDuration() { return Tuning().TimeMoveBigTidalWave; }  // seconds
    // Height of the giant wave relative to the hero, at the start and at the end.
    float GiantWaveStartY() const { return BigWaveFrom; }
    float GiantWaveEndY() const { return BigWaveTo; }
};
