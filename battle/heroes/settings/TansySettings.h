#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the lights in TansyAbility.cpp. The code uses the functions, whose names are clearer than those that
// templates and tuning values use.
struct TansySettings {
    const Template *bulletPrefab = nullptr, *bulletReversePrefab = nullptr;
    const Template *wispPrefab = nullptr, *flamePrefab = nullptr;
    float FlameTimeExit = 1;
    FIELDS(bulletPrefab, bulletReversePrefab, wispPrefab, flamePrefab, FlameTimeExit)

    // The ring of lights, and the second ring of the ultimate.
    const Template& Ring() const { return *bulletPrefab; }
    const Template& SecondRing() const { return *bulletReversePrefab; }
    const Template& SingleLight() const { return *wispPrefab; }
    const Template& Flame() const { return *flamePrefab; }
    float FlameDuration() const { return FlameTimeExit; }  // seconds

    static int LightsPerRing() { return Tuning().SelenaNumberWisp; }
    static float NormalLightSize() { return Tuning().SelenaWispSizeMul; }
    static float LargeLightSize() { return Tuning().SelenaWispElvolveSizeMul; }

    static float CirclingSpeed() { return Tuning().SelenaSpeedRotateWisp; }    // see RotatingRing::Speed
    static float CirclingDuration() { return Tuning().SelenaTimeRotateWisp; }  // seconds
    static float CirclingDamageFactor() { return Tuning().SelenaDmgRotate; }

    static float OutwardSpeed() { return Tuning().SelenaSpeedFlyWisp; }
    static float OutwardDuration() { return Tuning().SelenaTimeFlyWisp; }  // seconds
    static float OutwardDamageFactor() { return Tuning().SelenaDmgFly; }

    static float ReturnDelay() { return Tuning().SelenaBoomerangDelay; }  // seconds
    static float ReturnDamageFactor() { return CirclingDamageFactor(); }
    static float ReturnSpeed() { return Tuning().SelenaBoomerangSpeedFly; }

    static float FlameSpacing() { return Tuning().SelenaFlameStepDistance; }
    static float FlameDamageFactor() { return Tuning().SelenaFlameDmgMul; }
};
