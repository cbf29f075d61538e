#pragma once
#include "engine/world/Object.h"

// Shows the level of an ability as stars.
class UltimateStarsAbility : public Component {
public:
    Object* starsSupremeObject = nullptr;  // replaces the stars of an ultimate
    FIELDS(starsSupremeObject)

    // Shows `level` of `max` stars. `hint` makes the next star blink. Shows no stars if `max` exceeds their number.
    void Set(int level, int max, bool hint, bool isUltimate);
};
