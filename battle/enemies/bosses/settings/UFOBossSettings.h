#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the flying saucer in EnemyUFOBoss.cpp. The code uses the functions, whose names are clearer than those
// that templates and tuning values use. Times are in seconds, angles in degrees, and sizes are factors.
struct UFOBossSettings {
    // A normal bullet, the rotating beams, and a bullet of the ring.
    const Template *bullet = nullptr, *xray = nullptr, *bulletSkill3 = nullptr;
    Object *shoot = nullptr, *posXray = nullptr;
    Overlap* ray = nullptr;  // damages everything below the boss
    FIELDS(bullet, xray, bulletSkill3, shoot, posXray, ray)

    const Template* Bullet() const { return bullet; }
    const Template* RotatingBeam() const { return xray; }
    const Template* RingBullet() const { return bulletSkill3; }
    Object* Muzzle() const { return shoot; }
    Object* BeamCenter() const { return posXray; }
    Overlap* RayBelow() const { return ray; }

    // Bullets
    static float BulletSpeed() { return Tuning().SpeedBulletEnemyUFO; }

    // Chasing the hero with a ray
    static float ChaseFirstDelay() { return float(Tuning().StartSkill1EnemyUFO); }
    static float ChaseCooldown() { return Tuning().CooldownSkill1EnemyUFO; }
    static float ChaseSpeed() { return Tuning().MoveSpeedSkill1EnemyUFO; }
    static float ChaseDuration() { return Tuning().ExitSkill1EnemyUFO; }
    static float ChaseStopDistance() { return Tuning().RangeSkill1EnemyUFO; }
    static float RayStrikeInterval() { return Tuning().DelaySkill1EnemyUFO; }
    static float RayDamageFactor() { return Tuning().PerDmgSkill1EnemyUFO; }
    static float RecoveryDuration() { return Tuning().RecoverySkill1EnemyUFO; }

    // The rotating beam
    static float BeamFirstDelay() { return float(Tuning().StartSkill2EnemyUFO); }
    static float BeamCooldown() { return Tuning().CooldownSkill2EnemyUFO; }
    static float BeamDegreesPastTarget() { return Tuning().AlphaXraySkill2EnemyUFO; }
    static float BeamRotationSpeed() { return Tuning().SpeedXraySkill2EnemyUFO; }
    static float BeamDamageFactor() { return Tuning().PerDmgSkill2EnemyUFO; }
    static float BeamDuration() { return Tuning().ExitXraySkill2EnemyUFO; }

    // Rings of bullets
    static float RingsCooldown() { return Tuning().CooldownSkill3EnemyUFO; }
    static float RingsHealthLimit() { return Tuning().LimitSkill3EnemyUFO; }
    static int RingCount() { return Tuning().MaxCountSkill3EnemyUFO; }
    static int BulletsPerRing() { return Tuning().NumberBulletSkill3EnemyUFO; }
};
