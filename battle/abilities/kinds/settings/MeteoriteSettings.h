#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the meteors in Meteorite.cpp. The code uses the functions, whose names are clearer than those that
// templates and tuning values use.
struct MeteoriteSettings {
    const Template *meteorite = nullptr, *iceMeteorite = nullptr;
    float meteoriteDropInterval = .5f;
    FIELDS(meteorite, iceMeteorite, meteoriteDropInterval)

    const Template& NormalMeteor() const { return *meteorite; }
    const Template& IcyMeteor() const { return *iceMeteorite; }
    float Interval() const { return meteoriteDropInterval; }  // seconds between two meteors
    static int AdditionalMeteors() { return Tuning().IncreaseNumberMeteorite; }
    static float Range() { return Tuning().RadiusMeteorite; }
    static float Speed() { return Tuning().SpeedMeteorite; }
    float GiantSpeed() const { return Speed() - 4; }  // looks heavier, because it is slower
    static float LargeSize() { return Tuning().SizeMeteorite; }
    static float GiantSize() { return Tuning().SizeOfUltimateMeteorite; }
    static float FreezeDuration() { return Tuning().TimeMeteorite; }  // seconds
    static float FireDamageFactor() { return Tuning().PerDmgFlameMeteorite; }
    static float FireDuration() { return Tuning().DestroyTimeFlameMeteorite; }  // seconds
};
