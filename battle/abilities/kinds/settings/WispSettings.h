#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the lights in Wisp.cpp. The code uses the functions, whose names are clearer than those that templates
// and tuning values use.
struct WispSettings {
    const Template *normalWisp = nullptr, *ultiWisp = nullptr;
    float evol3_Burn = .2f;
    float ultimate_WaitForReleaseWisp = 4, ultimate_TimeRecallWisp = 1, ultimate_TimeReleaseWisp = 3;
    float ultimate_ReleaseIncreSpeedPerSecond = 2, ultimate_SpeedRotateRelease = 3;
    FIELDS(normalWisp, ultiWisp, evol3_Burn, ultimate_WaitForReleaseWisp, ultimate_TimeRecallWisp,
           ultimate_TimeReleaseWisp, ultimate_ReleaseIncreSpeedPerSecond, ultimate_SpeedRotateRelease)

    const Template& NormalRing() const { return *normalWisp; }
    const Template& UltimateRing() const { return *ultiWisp; }
    static float Speed() { return Tuning().SpeedWisp; }  // see RotatingRing::Speed
    static float QuickFactor() { return Tuning().IncreaseSpeedWisp; }
    static float LargeLightSize() { return Tuning().ScaleWisp; }
    static float Duration() { return Tuning().ExitWisp; }  // seconds
    float BurnDamageFactor() const { return evol3_Burn; }

    // The three phases of the ultimate, in seconds
    float CirclingDuration() const { return ultimate_WaitForReleaseWisp; }
    float ApproachDuration() const { return ultimate_TimeRecallWisp; }
    float SpiralDuration() const { return ultimate_TimeReleaseWisp; }
    // How fast the lights leave: outwards in units per second, and around the hero as a RotatingRing::Speed.
    float SpiralOutwardSpeed() const { return ultimate_ReleaseIncreSpeedPerSecond; }
    float SpiralRotationSpeed() const { return ultimate_SpeedRotateRelease; }
};
