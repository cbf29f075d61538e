#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the boss with the mirror in EnemySelenaBoss.cpp. The code uses the functions, whose names are clearer
// than those that templates and tuning values use. Times are in seconds, angles in degrees, and sizes are factors.
struct SelenaBossSettings {
    // A bullet, a mirror, and the warning before the mirror.
    const Template *bullet = nullptr, *carSkill2Prb = nullptr, *alertSkill2Prb = nullptr;
    Object *shoot = nullptr, *posSpawnCar = nullptr;  // origin of the shots, and the mirror in the boss's hand
    bool isElite = false;                             // whether the boss throws the mirror without teleporting first
    FIELDS(bullet, carSkill2Prb, alertSkill2Prb, shoot, posSpawnCar, isElite)

    const Template* Bullet() const { return bullet; }
    const Template* Mirror() const { return carSkill2Prb; }
    const Template* MirrorWarning() const { return alertSkill2Prb; }
    Object* Muzzle() const { return shoot; }
    Object* MirrorInHand() const { return posSpawnCar; }
    bool TeleportsBeforeThrow() const { return !isElite; }

    // Bullets
    static float BulletSpeed() { return Tuning().SpeedBulletBossSelena; }

    // Wisps
    static float WispsFirstDelay() { return Tuning().StartSkill1SelenaBoss; }
    static float WispsCooldown() { return Tuning().CooldownSkill1SelenaBoss; }
    static float ChaseSpeedFactor() { return Tuning().SpeedSkill1BossSelena; }
    static float ChaseStopDistance() { return Tuning().RangeSkill1BossSelena; }
    static int WispCount() { return Tuning().NumberWispBossSelena; }
    static float WispRotationDuration() { return Tuning().TimeRotateWispBossSelena; }
    static float WispRotationSpeed() { return Tuning().SpeedRotateWispBossSelena; }
    static float WispRotationDamageFactor() { return Tuning().DmgRotateBossSelena; }
    static float WispFlightDuration() { return Tuning().TimeFlyWispBossSelena; }
    static float WispFlightSpeed() { return Tuning().SpeedFlyWispBossSelena; }
    static float WispFlightDamageFactor() { return Tuning().DmgFlyBossSelena; }

    // The mirror
    static float MirrorFirstDelay() { return Tuning().StartSkill2SelenaBoss; }
    static float MirrorCooldown() { return Tuning().CooldownSkill2SelenaBoss; }
    static float MirrorHoldDuration() { return Tuning().WaitThrowCar; }
    static float MirrorDamageFactor() { return Tuning().PerDmgSkill2SelenaBoss; }
    static float MirrorSpeed() { return Tuning().SpeedCarSkill2SelenaBoss; }

    // Clones
    static constexpr int CloneId = 19;  // EnemySelenaShadowClone in the enemy table
    static int CloneCount() { return Tuning().NumCloneSkill3SelenaBoss; }
    static int RequiredCloneKills() { return Tuning().NumKillCloneSelenaBoss; }
};
