#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the boss that breaks up the ground in EnemyBigBoss.cpp. The code uses the functions, whose names are
// clearer than those that templates and tuning values use. Times are in seconds, angles in degrees, and sizes are
// factors.
struct BigBossSettings {
    // The blast of a punch, and the marker and the blast of a landing.
    const Template *effSkill1 = nullptr, *alertPrb = nullptr, *effSkill3 = nullptr;
    const Template* lineMarker = nullptr;  // marks the line of ground blasts
    Object* shoot = nullptr;               // origin of the ground blasts
    FIELDS(effSkill1, alertPrb, effSkill3, lineMarker, shoot)

    const Template* GroundBlast() const { return effSkill1; }
    const Template* BlastLineMarker() const { return lineMarker; }
    const Template* LeapMarker() const { return alertPrb; }
    const Template* LandingBlast() const { return effSkill3; }
    Object* Fist() const { return shoot; }

    // Breaking up the ground
    static float GroundStrikesFirstDelay() { return float(Tuning().StartSkill1EnemyBigBoss); }
    static float GroundStrikesCooldown() { return Tuning().CooldownSkill1EnemyBigBoss; }
    static int GroundStrikeCount() { return Tuning().MaxCountSkill1EnemyBigBoss; }
    static int BlastsPerLine() { return Tuning().MaxExplodeSkill1EnemyBigBoss; }
    static float BlastSpacing() { return Tuning().DistanceExplodeSkill1EnemyBigBoss; }
    static float BlastInterval() { return Tuning().DelayExplodeSkill1EnemyBigBoss; }
    static float BlastDamageFactor() { return Tuning().PerDmgSkill1EnemyBigBoss; }
    static float RecoveryDuration() { return float(Tuning().RecoverySkill1EnemyBigBoss); }

    // Summoning helpers
    static float SummoningFirstDelay() { return float(Tuning().StartSkill2EnemyBigBoss); }
    static float SummoningCooldown() { return Tuning().CooldownSkill2EnemyBigBoss; }
    static const std::vector<int>& HelperIds() { return Tuning().IdEnemySpawnSkill2EnemyBigBoss; }
    static int HelperCount() { return Tuning().AmountSpawnSkill2EnemyBigBoss; }
    static int MaxHelpersAlive() { return Tuning().MaxSpawnSkill2EnemyBigBoss; }
    static Vec HelperDistanceRange() { return Tuning().RadiusSpawnSkill2EnemyBigBoss; }

    // Leaping
    static float LeapCooldown() { return Tuning().CooldownSkill3EnemyBigBoss; }
    static float LeapHealthLimit() { return Tuning().LimitSkill3EnemyBigBoss; }
    static float LandingDamageFactor() { return Tuning().PerDmgSkill3EnemyBigBoss; }
    static float LeapAirTime() { return Tuning().DelaySkill3EnemyBigBoss; }
};
