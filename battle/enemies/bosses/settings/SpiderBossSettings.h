/*
 * Provides the spider's poison shot, webs, summoning and leaps with templates, the origin of its
 * shots and tuning numbers. Functions for templates stand beside the numbers of the same attack;
 * they need an instance, and the static number functions don't. Neither the webs nor the landing
 * have a damage factor here, only the poison.
 */
#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the spider in EnemySpiderBoss.cpp. The code uses the functions, whose names are clearer than those that
// templates and tuning values use. Times are in seconds, and sizes are factors.
struct SpiderBossSettings {
    const Template *bulletBaseAttack = nullptr, *webBulletSkill1 = nullptr;
    const Template *alertPrb = nullptr, *effSkill3 = nullptr;
    Object* shoot = nullptr;
    FIELDS(bulletBaseAttack, webBulletSkill1, alertPrb, effSkill3, shoot)

    Object* Mouth() const { return shoot; }

    // Poison
    const Template* PoisonShot() const { return bulletBaseAttack; }
    static float PoisonDamageFactor() { return Tuning().EnemySpiderBoss_PerDmgBaseAttack; }
    static float PoisonSpeed() { return Tuning().EnemySpiderBoss_SpeedBulletBaseAttack; }

    // Webs
    const Template* Web() const { return webBulletSkill1; }
    static float WebsFirstDelay() { return Tuning().EnemySpiderBoss_StartSkill1; }
    static float WebsCooldown() { return Tuning().EnemySpiderBoss_CooldownSkill1; }
    static int WebCount() { return Tuning().EnemySpiderBoss_AmountWebBulletSkill1; }
    static float WebSpeed() { return Tuning().EnemySpiderBoss_SpeedWebBulletSkill1; }
    static float WebSize() { return Tuning().EnemySpiderBoss_ScaleWebBulletSkill1; }
    static float ImmobilizationDuration() { return Tuning().EnemySpiderBoss_DurationFreezeSkill1; }

    // Summoning
    static float SummoningFirstDelay() { return Tuning().EnemySpiderBoss_StartSkill2; }
    static float SummoningCooldown() { return Tuning().EnemySpiderBoss_CooldownSkill2; }
    // Returns the list by value, so each call builds a new vector that belongs to the caller. Keep
    // the result in a variable before using begin() and end(), since iterators from two calls
    // would belong to two different vectors.
    static std::vector<int> SpiderBombIds() { return Tuning().EnemySpiderBoss_IdEnemySpawnSkillEnemy; }
    static int SpiderBombCount() { return Tuning().EnemySpiderBoss_Skill2AmountSpawnSpiderBombEnemy; }
    // Despite the singular name this is a Vec, like the functions ending in DistanceRange in the
    // other settings, and not a single number.
    static Vec SpiderBombDistance() { return Tuning().EnemySpiderBoss_RadiusSpawnSkill2Enemy; }

    // Leaping
    const Template* LeapMarker() const { return alertPrb; }
    const Template* LandingBlast() const { return effSkill3; }
    // The other attacks here have a delay before their first use, but this one is named for the
    // second leap, so don't treat it as the wait before the first.
    static float SecondLeapDelay() { return Tuning().EnemySpiderBoss_StartSkill3; }
    static float LeapCooldown() { return Tuning().EnemySpiderBoss_CooldownSkill3; }
    static float LeapAirTime() { return Tuning().EnemySpiderBoss_DelaySkill3; }
};
