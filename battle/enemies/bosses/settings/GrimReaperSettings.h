/*
 * Gives the reaper's code its templates, scene objects and numbers. The pointers belong to an
 * instance and start as null, and the functions that return them pass a null on unchecked. The
 * numbers come from static functions, which need no instance and ask Tuning() at every call, so
 * the struct holds no copy of them. In the member and tuning names, Skill1 stands for throwing,
 * Skill2 for teleporting and Skill3 for planting.
 */
#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the reaper in EnemyGrimReaper.cpp. The code uses the functions, whose names are clearer than those that
// templates and tuning values use. Times are in seconds, angles in degrees, and sizes are factors.
struct GrimReaperSettings {
    const Template *bulletSkill1 = nullptr, *bulletSkill3 = nullptr, *alertPrefab = nullptr, *markPrefab = nullptr;
    Object* shoot = nullptr;
    Overlap* castSkill2 = nullptr;
    // The list repeats the member names, so renaming a member means changing it here too.
    FIELDS(bulletSkill1, bulletSkill3, alertPrefab, markPrefab, shoot, castSkill2)

    const Template* FlyingScythe() const { return bulletSkill1; }
    const Template* PlantedScythe() const { return bulletSkill3; }
    const Template* TeleportMarker() const { return alertPrefab; }
    const Template* ScytheMarker() const { return markPrefab; }
    Object* Hand() const { return shoot; }
    Overlap* SlashArea() const { return castSkill2; }

    // Throwing a scythe
    static float ThrowCooldown() { return Tuning().EnemyGrimReaper_CooldownSkill1; }
    static float ScytheFlightDuration() { return Tuning().EnemyGrimReaper_BoomerangTime; }
    static float ScytheSpeed() { return Tuning().EnemyGrimReaper_BoomerangSpeed; }
    static float FlyingScytheDamageFactor() { return Tuning().EnemyGrimReaper_CastSkill1DmgMul; }

    // Teleporting to the hero
    static float TeleportCooldown() { return Tuning().EnemyGrimReaper_CooldownSkill2; }
    static float InvisibilityDuration() { return Tuning().EnemyGrimReaper_InvisibleTime; }
    static float TeleportWarningDuration() { return Tuning().EnemyGrimReaper_InterruptTime; }
    static float SlashDamageFactor() { return Tuning().EnemyGrimReaper_CastSkill2DmgMul; }

    // Planting a ring of scythes
    static float PlantingCooldown() { return Tuning().EnemyGrimReaper_CooldownSkill3; }
    static int PlantedScytheCount() { return Tuning().EnemyGrimReaper_ScytheNumber; }
    static float RingRadius() { return Tuning().EnemyGrimReaper_ScytheSpawnRadius; }
    // Count, radius and spacing are tuned separately but limit each other. A ring with a radius of
    // 3 is about 18.8 long, so at most 9 points fit on it with a spacing of 2.
    static float MinScytheSpacing() { return Tuning().EnemyGrimReaper_ScytheDistanceBetweenObject; }
    static float PlantingWarningDuration() { return Tuning().EnemyGrimReaper_ScytheAlertTime; }
    static float PlantedScytheDamageFactor() { return Tuning().EnemyGrimReaper_ScytheDmgMul; }
    static float PlantedScytheDuration() { return Tuning().EnemyGrimReaper_ScytheDestroyTime; }

    // Pumpkins
    static float HealthLossPerDrop() { return Tuning().Halloween_PercentHealthGrimReaperDrop; }
    // The conversion to int comes after the multiplication and drops any fraction: factors of 1.5
    // and 3 give 4, not 5.
    static int PumpkinsPerItem() {
        return Tuning().Halloween_BossDropPumpkinMul * Tuning().Halloween_PumpkinDropNumber;
    }
    static int ItemsPerDrop() { return Tuning().Halloween_PercentHealthGrimReaperDropNumber; }
    static int ItemCountAfterKill() { return Tuning().Halloween_KillGrimReaperDropNumber; }
    static float DropRadius() { return Tuning().Halloween_BossDropPumpkinRadius; }

    // Escape
    static int PanicDuration() { return Tuning().Halloween_PanicTime; }
};
