#pragma once
#include "save/Tuning.h"

// Settings of bots. The code uses these functions, because the tuning values with `RatioAttack` in their names are
// probabilities of fleeing, and those with `RaiseExp` are about points.
struct BotSettings {
    static float InitialFleeChance() { return Tuning().RatioAttack; }
    static float FleeChanceAfterAttack() { return Tuning().RatioAttackAfterAttack; }
    static float FleeChanceAfterFlight() { return Tuning().RatioAttackAfterFlee; }
    static float AttackDuration() { return Tuning().DurationAttack; }  // seconds
    static float FlightDuration() { return Tuning().DurationFlee; }    // seconds
    static float SpeedFactor() { return Tuning().RatioSpeed; }
    static float MaxAimingError() { return Tuning().Tournament_MaxOffsetRandomAngleAbility; }  // degrees
    // Seconds between two gains of points
    static float MinPointInterval() { return Tuning().CooldownRaiseExpMin; }
    static float MaxPointInterval() { return Tuning().CooldownRaiseExpMax; }
};
