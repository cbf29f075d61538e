#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the beams in Xray.cpp. The code uses the functions, whose names are clearer than those that templates and
// tuning values use.
struct XraySettings {
    const Template *straightXray = nullptr, *straightXrayBlue = nullptr;
    const Template *xray = nullptr, *xrayBlue = nullptr;
    float targetFindRadius = 8, iceFreezeChance = .3f, longBeamFactor = 1.4f;
    FIELDS(straightXray, straightXrayBlue, xray, xrayBlue, targetFindRadius, iceFreezeChance, longBeamFactor)

    const Template& SingleBeam(bool isIcy) const { return isIcy ? *straightXrayBlue : *straightXray; }
    float SingleBeamRange() const { return targetFindRadius; }
    float SingleBeamFreezeChance() const { return iceFreezeChance; }

    const Template& RotatingBeams(bool isIcy) const { return isIcy ? *xrayBlue : *xray; }
    static float RotatingBeamFreezeChance() { return Tuning().RatioXray; }
    static float RotationSpeed() { return Tuning().SpeedXray; }    // see RotatingRing::Speed
    static float RotationDuration() { return Tuning().ExitXray; }  // seconds

    float LongBeamFactor() const { return longBeamFactor; }
    static float PushForce() { return Tuning().ForceXray; }
    static float FreezeDuration() { return Tuning().TimeIceXray; }  // seconds
};
