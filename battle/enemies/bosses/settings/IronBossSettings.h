/*
 * Supplies the robot's normal shot and its three special attacks with templates, attachment
 * objects and numbers. The first group of functions reads pointers of an instance, which are null
 * until something fills them. The second group is static and, apart from the fixed BeamReach(),
 * asks Tuning() at each call. The digit in the member and tuning names links both groups: 1 for
 * rockets, 2 for rotating beams and 3 for lasers.
 */
#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the robot in EnemyIronBoss.cpp. The code uses the functions, whose names are clearer than those that
// templates and tuning values use. Times are in seconds, angles in degrees, and sizes are factors.
struct IronBossSettings {
    const Template *baseBulletSkill = nullptr, *rocketBulletSkill1 = nullptr, *alertRocketSkill1 = nullptr,
                   *xraySkill2 = nullptr, *raySkill3 = nullptr, *alertRaySkill3 = nullptr;
    Object *shotPosTrans = nullptr, *posXray = nullptr;
    Object* effCharging = nullptr;  // glow while the boss aims
    Object* reach = nullptr;        // ring that shows the reach of the beams
    FIELDS(baseBulletSkill, rocketBulletSkill1, alertRocketSkill1, xraySkill2, raySkill3, alertRaySkill3, shotPosTrans,
           posXray, effCharging, reach)

    const Template* Bullet() const { return baseBulletSkill; }
    const Template* Rocket() const { return rocketBulletSkill1; }
    const Template* RocketMarker() const { return alertRocketSkill1; }
    const Template* RotatingBeams() const { return xraySkill2; }
    const Template* Laser() const { return raySkill3; }
    const Template* LaserWarning() const { return alertRaySkill3; }
    Object* Muzzle() const { return shotPosTrans; }
    Object* BeamCenter() const { return posXray; }
    Object* AimingGlow() const { return effCharging; }
    Object* BeamReachRing() const { return reach; }

    // Bullets
    static float BulletDamageFactor() { return Tuning().EnemyIronBoss_Base_DmgBullet; }
    static float BulletSpeed() { return Tuning().EnemyIronBoss_Base_SpeedBullet; }
    static float BulletSize() { return Tuning().EnemyIronBoss_Base_SizeBullet; }

    // Rockets
    static float RocketsFirstDelay() { return Tuning().EnemyIronBoss_Skill1_DelayStart; }
    static float RocketsCooldown() { return Tuning().EnemyIronBoss_Skill1_Cooldown; }
    static int RocketCount() { return Tuning().EnemyIronBoss_Skill1_AmountRocket; }
    static float RocketInterval() { return Tuning().EnemyIronBoss_Skill1_TimeBtwRocket; }
    // The Vec holds the two ends of a range of distances, not a point, so the caller has to pick a
    // distance from it.
    static Vec RocketDistanceRange() { return Tuning().EnemyIronBoss_Skill_RandomRadius; }
    static float RocketSpeed() { return Tuning().EnemyIronBoss_Skill1_SpeedRocket; }
    static float RocketSize() { return Tuning().EnemyIronBoss_Skill1_SizeRocket; }
    static float RocketDamageFactor() { return Tuning().EnemyIronBoss_Skill1_DmgRocket; }
    // This factor is separate from RocketDamageFactor(), so tuning one leaves the other as it is.
    // Its tuning name has no 1 after Skill, and neither has that of RocketDistanceRange(), so a
    // search for EnemyIronBoss_Skill1_ misses both.
    static float ExplosionDamageFactor() { return Tuning().EnemyIronBoss_Skill_DmgExplodeRocket; }
    static float ExplosionSize() { return Tuning().EnemyIronBoss_Skill1_SizeExplodeRocket; }

    // Rotating beams
    static float BeamsFirstDelay() { return Tuning().EnemyIronBoss_Skill2_DelayStart; }
    static float BeamsCooldown() { return Tuning().EnemyIronBoss_Skill2_Cooldown; }
    // This is a constant and doesn't follow the tuning values: it stays 5 whatever BeamSize()
    // returns. Anyone who changes the size or the template of the beams has to check this number
    // by hand.
    static constexpr float BeamReach() { return 5; }  // slightly less than the length of a beam
    static int BeamCount() { return Tuning().EnemyIronBoss_Skill2_AmountRay; }
    static float BeamDegreesPastTarget() { return Tuning().EnemyIronBoss_Skill2_OffsetAngelForPlayer; }
    static float BeamRotationSpeed() { return Tuning().EnemyIronBoss_Skill2_SpeedRotateXRay; }
    static float BeamDamageFactor() { return Tuning().EnemyIronBoss_Skill2_DmgXRay; }
    static float BeamSize() { return Tuning().EnemyIronBoss_Skill2_SizeXRay; }
    static float BeamDuration() { return Tuning().EnemyIronBoss_Skill2_DurationXRay; }
    static float BeamReverseInterval() { return Tuning().EnemyIronBoss_Skill2_TimeChangeDirectionXRay; }

    // Lasers
    static float LasersFirstDelay() { return Tuning().EnemyIronBoss_Skill3_DelayStart; }
    // This is the bare tuning value. Aiming, locking and firing times aren't added, unlike in
    // ChargeCooldown() of SantaBossSettings, which includes the time for aiming and locking.
    static float LasersCooldown() { return Tuning().EnemyIronBoss_Skill3_Cooldown; }
    static int LaserCount() { return Tuning().EnemyIronBoss_Skill3_AmountLazer; }
    static float LaserAimDuration() { return Tuning().EnemyIronBoss_Skill3_TimePrepareLazer; }
    static float LaserLockDuration() { return Tuning().EnemyIronBoss_Skill3_TimeWaitBeforeShot; }
    // Together with LaserStrikeInterval() this limits how often a laser can strike. With a tuning
    // step of 0.25 the interval is 0.5, so a duration of 2 spans four intervals.
    static float LaserDuration() { return Tuning().EnemyIronBoss_Skill3_DurationLazer; }
    static float LaserDamageFactor() { return Tuning().EnemyIronBoss_Skill3_DmgLazer; }
    // A laser strikes during every second phase.
    static float LaserStrikeInterval() { return 2 * Tuning().EnemyIronBoss_Skill3_StepTimeDmg; }
};
