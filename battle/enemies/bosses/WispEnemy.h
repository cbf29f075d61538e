#pragma once
#include "battle/enemies/bosses/Boss.h"

// Base class for enemies with wisps that rotate around them and then fly off in all directions.
class WispEnemy : public Boss {
public:
    const Template *wispSelena = nullptr, *flyingWisp = nullptr;
    Object* posWisp = nullptr;  // center of the rotating wisps; must not be mirrored with the enemy
    FIELDS(wispSelena, flyingWisp, posWisp)

protected:
    bool ShouldRandomizeSpeed() const override { return false; }

    struct WispParams {
        int Count = 1;
        float RotationDuration = 1, RotationSpeed = 1, RotationDamageFactor = 1;
        float FlightDuration = 1, FlightSpeed = 1, FlightDamageFactor = 1;
        float StopDistance = 1000;  // the enemy stops walking at this distance to its target
    };
    // Rotates wisps around the enemy until they fly off. The enemy cannot be frozen or stunned during this time.
    Routine RotateAndLaunchWisps(WispParams params);

private:
    void LaunchWisp(Point position, const WispParams& params);
};
