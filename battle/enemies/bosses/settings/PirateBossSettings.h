/*
 * Collects what the pirate's three attacks need: one template each, and timing, amounts, distances
 * and damage from Tuning(). The templates are null until the instance is filled, while the numbers
 * are static and are read anew at each call. The first delays are cast to float explicitly, so
 * callers get fractional seconds as a type even if the tuning value is a whole number. Skill1 in a
 * tuning name means bombs, Skill2 cannonballs and Skill3 whirlpools.
 */
#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the pirate in EnemyPirateBoss.cpp. The code uses the functions, whose names are clearer than those that
// templates and tuning values use. Times are in seconds, angles in degrees, and sizes are factors.
struct PirateBossSettings {
    const Template *tnt = nullptr, *bullet = nullptr, *whirlpool = nullptr;
    FIELDS(tnt, bullet, whirlpool)

    const Template* Bomb() const { return tnt; }
    // Despite its name, the member bullet is handed out as the marker. The struct has no separate
    // template for the cannonball.
    const Template* CannonballMarker() const { return bullet; }
    const Template* Whirlpool() const { return whirlpool; }

    // Bombs
    static float BombsFirstDelay() { return float(Tuning().StartSkill1EnemyPirateBoss); }
    static float BombsCooldown() { return Tuning().CooldownSkill1EnemyPirateBoss; }
    static int BombCount() { return Tuning().AmountTntSkill1EnemyPirateBoss; }
    static float BombInterval() { return Tuning().DelayTntSkill1EnemyPirateBoss; }
    static Vec BombDistanceRange() { return Tuning().RadiusTntSkill1EnemyPirateBoss; }
    static float BombDamageFactor() { return Tuning().PerDmgSkill1EnemyPirateBoss; }
    static float BombFuseTime() { return Tuning().ExitTntSkill1EnemyPirateBoss; }

    // Cannonballs
    static float CannonballsFirstDelay() { return float(Tuning().StartSkill2EnemyPirateBoss); }
    static float CannonballsCooldown() { return Tuning().CooldownSkill2EnemyPirateBoss; }
    static int CannonballCount() { return Tuning().AmountBulletSkill2EnemyPirateBoss; }
    static float CannonballInterval() { return Tuning().DelayBulletSkill2EnemyPirateBoss; }
    static Vec CannonballDistanceRange() { return Tuning().RadiusBulletSkill2EnemyPirateBoss; }
    static float CannonballDamageFactor() { return Tuning().PerDmgSkill2EnemyPirateBoss; }
    static float CannonballWarningDuration() { return Tuning().AlertBulletSkill2EnemyPirateBoss; }
    static float CannonballFallSpeed() { return Tuning().SpeedBulletSkill2EnemyPirateBoss; }

    // Whirlpools
    static float WhirlpoolsFirstDelay() { return float(Tuning().StartSkill3EnemyPirateBoss); }
    static float WhirlpoolsCooldown() { return Tuning().CooldownSkill3EnemyPirateBoss; }
    // Unlike BombCount() and CannonballCount(), this gives a range instead of one number, so the
    // caller has to settle on a whole number for each use.
    static Vec WhirlpoolCountRange() { return Tuning().AmountWhirlpoolSkill3EnemyPirateBoss; }
    static Vec WhirlpoolDistanceRange() { return Tuning().RadiusWhirlpoolSkill3EnemyPirateBoss; }
    static float WhirlpoolDamageFactor() { return Tuning().PerDmgSkill3EnemyPirateBoss; }
    static float WhirlpoolDuration() { return Tuning().ExitWhirlpoolSkill3EnemyPirateBoss; }
};
