#pragma once
#include "battle/enemies/bosses/Boss.h"

// Lets lights turn around her, and then fly off in all directions.
class WispEnemy : public Boss {
public:
    const Template *wispSelena = nullptr, *flyingWisp = nullptr;
    Object* posWisp = nullptr;  // not a part that is mirrored
    FIELDS(wispSelena, flyingWisp, posWisp)

protected:
    bool HasRandomSpeed() const override { return false; }

    struct WispParams {
        int Count = 1;
        float TimeRotate = 1, SpeedRotate = 1, DmgRotate = 1;
        float TimeFly = 1, SpeedFly = 1, DmgFly = 1;
        float FollowDistance = 1000;  // she comes that near while they turn
    };
    // Over when they fly off. Until then neither ice nor stars take hold of her.
    Routine CreateWisps(WispParams params);

private:
    void LaunchWisps(Point from, const WispParams& params);
};
