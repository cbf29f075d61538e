#pragma once
#include "battle/enemies/bosses/Boss.h"

// Lets lights turn around her, and then fly off in all directions.
class WispEnemy : public Boss {
public:
    const Template *wispSelena = nullptr, *flyingWisp = nullptr;
    Object* posWisp = nullptr;  // not a part that is mirrored
    FIELDS(wispSelena, flyingWisp, posWisp)

protected:
    bool HasOwnPace() const override { return false; }

    struct Wisps {
        int Number = 1;
        float TimeRotate = 1, SpeedRotate = 1, DmgRotate = 1;
        float TimeFly = 1, SpeedFly = 1, DmgFly = 1;
        float Follows = 1000;  // she comes that near while they turn
    };
    // Over when they fly off. Until then neither ice nor stars take hold of her.
    Routine CreateWisps(Wisps how);

private:
    void LetFly(Point from, const Wisps& how);
};
