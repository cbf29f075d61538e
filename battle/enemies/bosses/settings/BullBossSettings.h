#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the burning bull in EnemyBullBoss.cpp. The code uses the functions, whose names are clearer than those
// that templates and tuning values use. Times are in seconds, angles in degrees, and sizes are factors.
struct BullBossSettings {
    // The warning strip before a charge, the blast of a stamp, and the trail of flames.
    const Template *alert = nullptr, *effSkill2 = nullptr, *frenziedFlame = nullptr;
    Object *transSkill2 = nullptr, *transFlame = nullptr;  // positions of the stamp and of the flames
    FIELDS(alert, effSkill2, frenziedFlame, transSkill2, transFlame)

    const Template* ChargeWarning() const { return alert; }
    const Template* StampBlast() const { return effSkill2; }
    const Template* Flame() const { return frenziedFlame; }
    Object* Foot() const { return transSkill2; }
    Object* FlameOrigin() const { return transFlame; }

    // Charging
    static float ChargeFirstDelay() { return float(Tuning().StartSkill1EnemyBullBoss); }
    static float AimDuration() { return Tuning().TimeAnticipationBullBoss0; }
    static float LockDuration() { return Tuning().TimeAnticipationBullBoss1; }
    // The tuning value is the time between two charges, without aiming.
    static float ChargeCooldown() { return AimDuration() + LockDuration() + Tuning().CooldownSkill1EnemyBullBoss; }
    static float ChargeSpeed() { return Tuning().SpeedSkill1BullBoss; }
    static float ChargeDamageFactor() { return Tuning().PerDmgSkill1EnemyBullBoss; }
    static float CollisionStunDuration() { return Tuning().TimeStunBullBossSkill1BullBoss; }

    // Stamping
    static float StampFirstDelay() { return float(Tuning().StartSkill2EnemyBullBoss); }
    static float StampCooldown() { return Tuning().CooldownSkill2EnemyBullBoss; }
    static float StampDamageFactor() { return Tuning().PerDmgSkill2EnemyBullBoss; }

    // Burning
    static float BurningSpeedIncrease() { return Tuning().PerSpeedIncreaseSkill3; }
    static float FlameSpacing() { return Tuning().DistanceToCreateFlameSkill3BullBoss; }
    static float FlameDamageFactor() { return Tuning().PerDmgSkill3EnemyBullBoss; }
    static float FlameDuration() { return Tuning().TimeFlameSkill3EnemyBullBoss; }
};
