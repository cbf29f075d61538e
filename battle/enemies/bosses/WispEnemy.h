#pragma once
#include "battle/enemies/bosses/Boss.h"

// Base class for enemies with wisps that rotate around them and then fly off in all directions.
class WispEnemy : public Boss {
public:
    const Template *wispSelena = nullptr, *flyingWisp = nullptr;
    Object* posWisp = nullptr;  // center of the rotating wisps; must not be mirrored with the enemy
    FIELDS(wispSelena, flyingWisp, posWisp)

protected:
    bool HasRandomSpeed() const override { return false; }

    struct WispParams {
        int Count = 1;
        float TimeRotate = 1, SpeedRotate = 1, DmgRotate = 1;
        float TimeFly = 1, SpeedFly = 1, DmgFly = 1;
        float FollowDistance = 1000;  // the enemy stops walking at this distance to its target
    };
    // Rotates wisps around the enemy until they fly off. The enemy cannot be frozen or stunned during this time.
    Routine CreateWisps(WispParams params);

private:
    void LaunchWisp(Point position, const WispParams& params);
};
