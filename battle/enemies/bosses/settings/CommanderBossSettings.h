#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the commander in EnemyCommanderBoss.cpp. The code uses the functions, whose names are clearer than those
// that templates and tuning values use. Times are in seconds, angles in degrees, and sizes are factors.
struct CommanderBossSettings {
    const Template *skill1_BulletPrefab = nullptr, *skill2_airPlanePrefab = nullptr, *skill2_AlertPrefab = nullptr;
    Object* shootPos = nullptr;
    FIELDS(skill1_BulletPrefab, skill2_airPlanePrefab, skill2_AlertPrefab, shootPos)

    const Template* Bullet() const { return skill1_BulletPrefab; }
    const Template* Plane() const { return skill2_airPlanePrefab; }
    const Template* BombMarker() const { return skill2_AlertPrefab; }
    Object* Muzzle() const { return shootPos; }

    // Bullets
    static int BulletsPerBurst() { return Tuning().EnemyCommanderBoss_Base_AmountBulletPerRay; }
    static float BulletInterval() { return Tuning().EnemyCommanderBoss_Base_TimeBtwBulletPerRay; }
    static float BulletDamageFactor() { return Tuning().EnemyCommanderBoss_Base_DmgBulletPerRay; }
    static float BulletSpeed() { return Tuning().EnemyCommanderBoss_Base_SpeedBulletPerRay; }
    static float BulletSize() { return Tuning().EnemyCommanderBoss_Base_SizeBulletMul; }

    // Firing in several directions
    static float FanFirstDelay() { return Tuning().EnemyCommanderBoss_Skill1_StartSkill; }
    static float FanCooldown() { return Tuning().EnemyCommanderBoss_Skill1_CooldownSkill; }
    static int FanDirectionCount() { return Tuning().EnemyCommanderBoss_Skill1_NumberRay; }
    static float FanAngleStep() { return Tuning().EnemyCommanderBoss_Skill1_AngleBtwRay; }

    // Air raid
    static float AirRaidFirstDelay() { return Tuning().EnemyCommanderBoss_Skill2_StartSkill; }
    static float AirRaidCooldown() { return Tuning().EnemyCommanderBoss_Skill2_CooldownSkill; }
    static int BombCount() { return Tuning().EnemyCommanderBoss_Skill2_NumberBomb; }
    static float BombInterval() { return Tuning().EnemyCommanderBoss_Skill2_TimeBtwBomb; }
    static Vec BombDistanceRange() { return Tuning().EnemyCommanderBoss_Skill2_RadiusBombFromPlayer; }
    static float BombDamageFactor() { return Tuning().EnemyCommanderBoss_Skill2_DmgPerBomb; }
    static float BombFuseTime() { return Tuning().EnemyCommanderBoss_Skill2_TimeAlertBomb; }
    static float BombBlastSize() { return Tuning().EnemyCommanderBoss_Skill2_SizeBombExplode; }

    // Summoning soldiers
    static float SummoningFirstDelay() { return Tuning().EnemyCommanderBoss_Skill3_StartSkill; }
    static float SummoningCooldown() { return Tuning().EnemyCommanderBoss_Skill3_CooldownSkill; }
    static int GroupCount() { return Tuning().EnemyCommanderBoss_Skill3_AmountOfCallEmercy; }
    static float GroupInterval() { return Tuning().EnemyCommanderBoss_Skill3_TimeBtwCallEmercy; }
    // The setting is the number of living soldiers up to which the boss summons more.
    static int MaxSummonedEnemies() { return Tuning().EnemyCommanderBoss_Skill3_MaxSpawnEnemies + 1; }
    static Vec SoldierDistanceRange() { return Tuning().EnemyCommanderBoss_Skill3_RadiusRandomSpawn; }
    static int CaptainsPerGroup() { return Tuning().EnemyCommanderBoss_Skill3_AmountEnemyCaptainSpawn; }
    static int SoldiersPerGroup() { return Tuning().EnemyCommanderBoss_Skill3_AmountEnemySoldierSpawn; }
};
