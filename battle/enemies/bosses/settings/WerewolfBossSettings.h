#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the werewolf in EnemyWerewolfBoss.cpp. The code uses the functions, whose names are clearer than those
// that templates and tuning values use. Times are in seconds, angles in degrees, and sizes are factors.
struct WerewolfBossSettings {
    const Template *bullet = nullptr, *alert = nullptr;  // a slash, and the warning before a charge
    Object* shoot = nullptr;                             // the claws
    FIELDS(bullet, alert, shoot)

    const Template* Slash() const { return bullet; }
    const Template* ChargeWarning() const { return alert; }
    Object* Claws() const { return shoot; }

    // Summoning wolves
    static constexpr int WolfId = 29;  // in the enemy table
    static float SummoningFirstDelay() { return float(Tuning().StartSkill1EnemyWerewolfBoss); }
    static float SummoningCooldown() { return float(Tuning().CooldownSkill1EnemyWerewolfBoss); }
    static float SummoningDuration() { return float(Tuning().DurationSkill1EnemyWerewolfBoss); }
    static float WolfInterval() { return Tuning().StepCallWolf; }
    static Vec WolfDistanceRange() { return Tuning().RadiusSpawnSkill2EnemyWerewolfBoss; }

    // Slashes
    static float SlashesFirstDelay() { return float(Tuning().StartSkill2EnemyWerewolfBoss); }
    static float SlashesCooldown() { return float(Tuning().CooldownSkill2EnemyWerewolfBoss); }
    static int SlashCount() { return Tuning().CountSkill2EnemyWerewolfBoss; }
    static float SlashDamageFactor() { return Tuning().PerDmgSkill2EnemyWerewolfBoss; }
    static float SlashSpeed() { return Tuning().SpeedBulletSkill2EnemyWerewolfBoss; }

    // Charging
    static float ChargesFirstDelay() { return float(Tuning().StartSkill3EnemyWerewolfBoss); }
    static float ChargesCooldown() { return float(Tuning().CooldownSkill3EnemyWerewolfBoss); }
    static int ChargeCount() { return Tuning().CountSkill3EnemyWerewolfBoss; }
    static float AimDuration() { return Tuning().TimeAnticipationWerewolfBoss0; }
    static float LockDuration() { return Tuning().TimeAnticipationWerewolfBoss1; }
    static float ChargeSpeed() { return Tuning().SpeedSkill3WerewolfBoss; }
    static float ChargeDamageFactor() { return Tuning().PerDmgSkill3WerewolfBoss; }
    static float StunDuration() { return Tuning().TimeStunWerewolfBoss; }
};
