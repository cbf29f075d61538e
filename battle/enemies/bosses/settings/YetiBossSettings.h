/*
 * Delivers the templates and numbers for the yeti's leaps, its snowball with frost, and its rings
 * of ice spikes. Pointers are read from an instance and may still be null; numbers come straight
 * from Tuning() through static functions. No function combines or converts tuning values, so units
 * and meaning have to be right in the tuning data itself.
 */
#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the yeti in EnemyYetiBoss.cpp. The code uses the functions, whose names are clearer than those that
// templates and tuning values use. Times are in seconds, angles in degrees, and sizes are factors.
struct YetiBossSettings {
    // The marker and the blast of a leap, a snowball, and an ice spike.
    const Template *alertPrefab = nullptr, *skill1_explodeJump = nullptr, *skill2_ballEnergy = nullptr,
                   *skill3_explodePrefab = nullptr;
    Object* shootPos = nullptr;  // start of the snowball
    FIELDS(alertPrefab, skill1_explodeJump, skill2_ballEnergy, skill3_explodePrefab, shootPos)

    const Template* LeapMarker() const { return alertPrefab; }
    const Template* LandingBlast() const { return skill1_explodeJump; }
    const Template* Snowball() const { return skill2_ballEnergy; }
    const Template* IceSpike() const { return skill3_explodePrefab; }
    Object* Hand() const { return shootPos; }

    // Leaping
    static float LeapsFirstDelay() { return Tuning().EnemyYetiBoss_Skill1_StartDelay; }
    static float LeapsCooldown() { return Tuning().EnemyYetiBoss_Skill1_Cooldown; }
    static int LeapCount() { return Tuning().EnemyYetiBoss_Skill1_AmountJump; }
    static float LeapAirTime() { return Tuning().EnemyYetiBoss_Skill1_DelayJump; }
    static float LandingDamageFactor() { return Tuning().EnemyYetiBoss_Skill1_DmgExplodeJumpMul; }
    static float LandingSize() { return Tuning().EnemyYetiBoss_Skill1_SizeExplodeJumpMul; }

    // The snowball
    static float SnowballFirstDelay() { return Tuning().EnemyYetiBoss_Skill2_StartDelay; }
    static float SnowballCooldown() { return Tuning().EnemyYetiBoss_Skill2_Cooldown; }
    static float SnowballSpeed() { return Tuning().EnemyYetiBoss_Skill2_SpeedBall; }
    static float SnowballSize() { return Tuning().EnemyYetiBoss_Skill2_BallOriginSize; }
    static float SnowballFuseTime() { return Tuning().EnemyYetiBoss_Skill2_MaxTimeDurationBall; }
    static float SnowballTouchDamageFactor() { return Tuning().EnemyYetiBoss_Skill2_DmgBallMul; }
    // Touching the snowball and being caught in its explosion have separate factors, so a change
    // to one doesn't carry over to the other.
    static float SnowballExplosionFactor() { return Tuning().EnemyYetiBoss_Skill2_ExplodeDmgMul; }
    // The value is passed on as stored, without a step such as 1 - x: a setting of 0.3 arrives as
    // 0.3.
    static float FrostSlowdownFraction() { return Tuning().EnemyYetiBoss_Skill2_SlowSpeedMul; }
    static float FrostSlowDuration() { return Tuning().EnemyYetiBoss_Skill2_SlowDuration; }
    static float FrostGrowthDuration() { return Tuning().EnemyYetiBoss_Skill2_StepPerScale; }
    // This is the growth for one FrostGrowthDuration(), not for one second. A growth of 0.1 with a
    // duration of 0.5 amounts to 0.2 per second, so changing either value changes the pace.
    static float FrostGrowth() { return Tuning().EnemyYetiBoss_Skill2_ScaleAddedEachStep; }

    // Ice spikes
    static float SpikesFirstDelay() { return Tuning().EnemyYetiBoss_Skill3_StartDelay; }
    static float SpikesCooldown() { return Tuning().EnemyYetiBoss_Skill3_Cooldown; }
    // The tuning values describe rays that leave the center, while these functions describe rings.
    // The number of spikes on a ray is therefore the number of rings, and the number of rays is
    // SpikesPerRing(). With 5 spikes on each of 8 rays, there are 5 rings of 8 spikes, 40 in all.
    static int SpikeRingCount() { return Tuning().EnemyYetiBoss_Skill3_AmountExplodepPerRay; }
    static float SpikeRingSpacing() { return Tuning().EnemyYetiBoss_Skill3_DistanceBtwExplode; }
    static float SpikeRingInterval() { return Tuning().EnemyYetiBoss_Skill3_TimeBtwExplode; }
    static int SpikesPerRing() { return Tuning().EnemyYetiBoss_Skill3_AmountRay; }
    static float SpikeDamageFactor() { return Tuning().EnemyYetiBoss_Skill3_DmgExplodeMul; }
    static float SpikeSize() { return Tuning().EnemyYetiBoss_Skill3_SizeExplodeMul; }
};
