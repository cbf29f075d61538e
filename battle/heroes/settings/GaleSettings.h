/*
 * Holds the tunable values of one hero's ability as plain members with defaults and hands them out
 * through read-only functions. Each function returns a member unchanged, so units and scale are
 * those of the stored value. Nothing here is read from Tuning(), unlike in the settings of several
 * other heroes, so two instances can hold different values. The four template pointers start as
 * nullptr and are dereferenced without a check, so they must be set before the functions that
 * return a template are called.
 */
#pragma once
#include "engine/world/Template.h"

// Settings of the slashes, tornadoes and blades in GaleAbility.cpp. The code uses the functions, whose names are
// clearer than those that templates use.
struct GaleSettings {
    // Slashes, and their echoes behind the hero
    const Template *slashBasePrefab = nullptr, *slashEvolution1Prefab = nullptr;
    float baseDmgMul = 1, baseTimeBtw2Slash = .2f, slashReach = 1.3f;
    float timeBtwSlashReserve = .3f, dmgSlashReserveMul = .6f;
    // Tornadoes
    const Template* tornadoPrefab = nullptr;
    int attackCountSpawnTornado = 3;
    float tornadoRadiusFindEnemy = 7, tornadoSpeedMove = 1.2f, tornadoSizeMul = 1.2f, tornadoDmgMul = 1.2f;
    // With the defaults, the 8 seconds of a tornado hold about 53 strike intervals of .15 seconds,
    // so even a small change to the interval has a large effect on the total.
    float tornadoStunDuration = 2, tornadoTimeExit = 8, tornadoTimeIntervalDmg = .15f;
    // Blades of the ultimate
    const Template* swordBattlePrefab = nullptr;
    float swordBattleSizeMul = 1, swordBattleDmgMul = 1.2f, swordBattleTimeExit = 3, swordBattleCooldown = 3;
    // Members are listed under their own names, without StoredAs, so a renamed member needs
    // StoredAs with the old name to keep matching existing templates. A new setting must be added
    // here as well as above.
    FIELDS(slashBasePrefab, slashEvolution1Prefab, baseDmgMul, baseTimeBtw2Slash, slashReach, timeBtwSlashReserve,
           dmgSlashReserveMul, tornadoPrefab, attackCountSpawnTornado, tornadoRadiusFindEnemy, tornadoSpeedMove,
           tornadoSizeMul, tornadoDmgMul, tornadoStunDuration, tornadoTimeExit, tornadoTimeIntervalDmg,
           swordBattlePrefab, swordBattleSizeMul, swordBattleDmgMul, swordBattleTimeExit, swordBattleCooldown)

    const Template& NormalSlash() const { return *slashBasePrefab; }
    const Template& WideSlash() const { return *slashEvolution1Prefab; }
    float SlashDamageFactor() const { return baseDmgMul; }
    float SlashInterval() const { return baseTimeBtw2Slash; }  // seconds
    float SlashDistance() const { return slashReach; }         // from the hero
    float EchoDelay() const { return timeBtwSlashReserve; }    // seconds
    float EchoDamageFactor() const { return dmgSlashReserveMul; }

    const Template& Tornado() const { return *tornadoPrefab; }
    int SlashesPerTornado() const { return attackCountSpawnTornado; }
    float TornadoRange() const { return tornadoRadiusFindEnemy; }
    float TornadoSpeed() const { return tornadoSpeedMove; }
    float TornadoSize() const { return tornadoSizeMul; }
    float TornadoDamageFactor() const { return tornadoDmgMul; }
    float TornadoStrikeInterval() const { return tornadoTimeIntervalDmg; }  // seconds
    float TornadoStunDuration() const { return tornadoStunDuration; }       // seconds
    float TornadoDuration() const { return tornadoTimeExit; }               // seconds

    const Template& CirclingBlades() const { return *swordBattlePrefab; }
    float BladeSize() const { return swordBattleSizeMul; }
    float BladeDamageFactor() const { return swordBattleDmgMul; }
    float BladeDuration() const { return swordBattleTimeExit; }  // seconds
    float BladeInterval() const { return swordBattleCooldown; }  // seconds
};
