#pragma once
#include <cmath>

#include "engine/base/Geometry.h"

// The area between two circles around the hero.
struct RingArea {
    float InnerRadius, OuterRadius;
};

// How the size of a lightning ring changes during its life. VoltaAbility.cpp creates these rings.
struct LightningRing {
    float Radius = 1, Width = 1;  // at the start
    float Duration = 1;           // seconds
    float FinalSizeFactor = 1;    // size at the end, relative to the start

    // The following factors only move the outer edge, so that the ring still hits enemies at its normal radius.
    float OuterFactor = 1;
    float MaxPulseFactor = 1;  // reached in the middle of each pulse; 1 = no pulses
    float PulseDuration = 1;   // seconds

    // Returns the area that the ring covers `age` seconds after its start.
    RingArea GetArea(float age) const {
        const float radius = Radius * Lerp(1, FinalSizeFactor, age / Duration);
        return {.InnerRadius = radius - Width, .OuterRadius = radius * (OuterFactor * GetPulseFactor(age))};
    }

    float GetPulseFactor(float age) const {
        const float elapsedPulseShare = std::fmod(age / PulseDuration, 1.f);
        const float phase = elapsedPulseShare * 2;  // 0 to 1 = grows, 1 to 2 = shrinks
        const float growth = phase < 1 ? phase : 2 - phase;
        return Lerp(1, MaxPulseFactor, growth);
    }
};
