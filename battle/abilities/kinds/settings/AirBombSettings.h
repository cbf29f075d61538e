#pragma once
#include "battle/abilities/kinds/settings/BombSettings.h"

// Settings of the air raids in AirBomb.cpp. The code uses the functions, whose names are clearer than those that
// templates and tuning values use. All durations are in seconds.
struct AirBombSettings {
    const Template *fightPlane = nullptr, *effExplode = nullptr, *mine = nullptr, *effExplodeNuke = nullptr;
    FIELDS(fightPlane, effExplode, mine, effExplodeNuke)

    const Template& Plane() const { return *fightPlane; }
    static float PlaneHeight() { return 1.5f; }  // above the center of the screen
    static float CrossingDuration() { return 1.5f; }
    static double ApproachDuration() { return .5; }  // until the plane is above the targets
    static double TurnDuration() { return .75; }     // until the plane comes back

    const Template& BombExplosion() const { return *effExplode; }
    static Vec BombDistanceRange() { return Tuning().RadiusAirBomb; }  // from the hero
    static float BombInterval() { return Tuning().DelayAirBomb; }

    // Mines have the additional damage of icy bombs, and the fuse time of all bombs.
    const Template& Mine() const { return *mine; }
    static double MineDelay() { return .3; }  // until the smoke of the explosion has cleared
    static float MineDamageFactor() { return BombSettings::IcyDamageFactor(); }
    static float MineFuseTime() { return BombSettings::FuseTime(); }

    const Template& NuclearBomb() const { return *effExplodeNuke; }  // shows the falling bomb, then its explosion
    static int AttacksPerNuclearBomb() { return Tuning().NumberDropBombBonusNuke; }  // 0 = no nuclear bombs
    static double NuclearFallDuration() { return .8; }
    static double NuclearExplosionDuration() { return 1.5; }
};
