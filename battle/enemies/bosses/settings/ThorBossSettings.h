#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the boss with the hammer in EnemyThorBoss.cpp. The code uses the functions, whose names are clearer than
// those that templates and tuning values use. Times are in seconds, angles in degrees, and sizes are factors.
struct ThorBossSettings {
    const Template* skill1_alert = nullptr;   // after the warning, lightning strikes the marker
    const Template* skill2_alert = nullptr;   // after the warning, a hammer falls onto the marker
    Overlap* skill3_CircleThunder = nullptr;  // surrounds the boss
    FIELDS(skill1_alert, skill2_alert, skill3_CircleThunder)

    const Template* LightningMarker() const { return skill1_alert; }
    const Template* HammerMarker() const { return skill2_alert; }
    Overlap* Storm() const { return skill3_CircleThunder; }

    // Lightning
    static float LightningFirstDelay() { return Tuning().EnemyThorBoss_Skill1_DelayStart; }
    static float LightningCooldown() { return Tuning().EnemyThorBoss_Skill1_Cooldown; }
    static int LightningCount() { return Tuning().EnemyThorBoss_Skill1_AmountThunderAttack; }
    static Vec LightningDistanceRange() { return Tuning().EnemyThorBoss_Skill1_RangeThunder; }
    static float LightningWarningDuration() { return Tuning().EnemyThorBoss_Skill1_WaitForAttack; }
    static float LightningDamageFactor() { return Tuning().EnemyThorBoss_Skill1_DmgThunderMul; }
    static float LightningSize() { return Tuning().EnemyThorBoss_Skill1_SizeThunderMul; }

    // The hammer
    static float HammerFirstDelay() { return Tuning().EnemyThorBoss_Skill2_DelayStart; }
    static float HammerFallDuration() { return Tuning().EnemyThorBoss_Skill2_WaitForHammer; }
    // The setting begins at the impact.
    static float HammerCooldown() { return HammerFallDuration() + Tuning().EnemyThorBoss_Skill2_Cooldown; }
    static float HammerDamageFactor() { return Tuning().EnemyThorBoss_Skill2_DmgHammerMul; }
    static float HammerSize() { return Tuning().EnemyThorBoss_Skill2_SizeHammerMul; }

    // The thunderstorm
    static float StormFirstDelay() { return Tuning().EnemyThorBoss_Skill3_DelayStart; }
    static float StormCooldown() { return Tuning().EnemyThorBoss_Skill3_Cooldown; }
    // The tuning value is the time of the last strike. The storm then stays for another interval.
    static float StormDuration() { return Tuning().EnemyThorBoss_Skill3_TimeSublimation + StormStrikeInterval(); }
    static float StormStrikeInterval() { return Tuning().EnemyThorBoss_Skill3_TimeStepDmgThunderCircle; }
    static float StormDamageFactor() { return Tuning().EnemyThorBoss_Skill3_DmgThunderCircleMul; }
    static float StormSize() { return Tuning().EnemyThorBoss_Skill3_SizeThunderCircleMul; }
};
