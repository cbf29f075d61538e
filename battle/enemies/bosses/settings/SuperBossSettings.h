#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the dragon in EnemySuperBoss.cpp. The code uses the functions, whose names are clearer than those that
// templates and tuning values use. Times are in seconds, angles in degrees, and sizes are factors.
struct SuperBossSettings {
    // The marker and the blast of a leap, the breath, and the warning and the trail of a charge.
    const Template *alertPrb = nullptr, *effSkill1 = nullptr, *lazer = nullptr, *alert3Prb = nullptr,
                   *frenziedFlame = nullptr;
    Object *posLazer = nullptr, *transFlame = nullptr;  // origins of the breath and of the trail
    FIELDS(alertPrb, effSkill1, lazer, alert3Prb, frenziedFlame, posLazer, transFlame)

    const Template* LeapMarker() const { return alertPrb; }
    const Template* LandingBlast() const { return effSkill1; }
    const Template* FieryBreath() const { return lazer; }
    const Template* ChargeWarning() const { return alert3Prb; }
    const Template* Flame() const { return frenziedFlame; }
    Object* Mouth() const { return posLazer; }
    Object* FlameOrigin() const { return transFlame; }

    // Leaping
    static float LeapFirstDelay() { return float(Tuning().StartSkill1EnemySuperBoss); }
    static float LeapCooldown() { return Tuning().CooldownSkill1EnemySuperBoss; }
    static float LandingDamageFactor() { return Tuning().PerDmgSkill1EnemySuperBoss; }
    static float LeapAirTime() { return Tuning().DelaySkill1EnemySuperBoss; }

    // Breathing fire
    static float BreathFirstDelay() { return float(Tuning().StartSkill2EnemySuperBoss); }
    static float BreathCooldown() { return Tuning().CooldownSkill2EnemySuperBoss; }
    static float BreathDegreesPastTarget() { return Tuning().AlphaLazerSkill2EnemySuperBoss; }
    static float BreathRotationSpeed() { return Tuning().SpeedLazerSkill2EnemySuperBoss; }
    static float BreathDamageFactor() { return Tuning().PerDmgSkill2EnemySuperBoss; }
    static float BreathDuration() { return Tuning().ExitLazerSkill2EnemySuperBoss; }

    // Charging
    static float ChargeFirstDelay() { return float(Tuning().StartSkill3EnemySuperBoss); }
    static float AimDuration() { return Tuning().LoopTimeSkill3EnemySuperBoss; }
    static float LockDuration() { return Tuning().BlinkTimeSkill3EnemySuperBoss; }
    // The tuning value is the time between two charges, without aiming.
    static float ChargeCooldown() { return AimDuration() + LockDuration() + Tuning().CooldownSkill3EnemySuperBoss; }
    static float ChargeSpeed() { return Tuning().SpeedSkill3EnemySuperBoss; }
    static float ChargeDamageFactor() { return Tuning().PerDmgSkill3EnemySuperBoss; }
    static float FlameSpacing() { return Tuning().DistanceToCreateFlameSkill3SuperBoss; }
    static float FlameDuration() { return Tuning().TimeFlameSkill3EnemySuperBoss; }
};
