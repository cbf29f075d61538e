#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the bolts in Lightning.cpp. The code uses the functions, whose names are clearer than those that
// templates and tuning values use.
struct LightningSettings {
    const Template *effLighting = nullptr, *effLighting2 = nullptr, *effLighting3 = nullptr;
    float bossEliteDmgMul = .6f, heroAttackDmgMul = .6f;
    FIELDS(effLighting, effLighting2, effLighting3, bossEliteDmgMul, heroAttackDmgMul)

    const Template& NormalBolt() const { return *effLighting; }
    const Template& BurstingBolt() const { return *effLighting2; }
    const Template& UltimateBolt() const { return *effLighting3; }
    float EliteAndBossDamageFactor() const { return bossEliteDmgMul; }
    float HeroDamageFactor() const { return heroAttackDmgMul; }
    static float Range() { return Tuning().RadiusLighting; }
    static int AdditionalUltimateBolts() { return Tuning().NumberLighting; }
    static float BoltInterval() { return Tuning().DelayLighting; }  // seconds
    static float StunDuration() { return Tuning().StunLighting; }   // seconds
};
