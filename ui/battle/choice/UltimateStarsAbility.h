#pragma once
#include "engine/world/Object.h"

// How far an ability is.
class UltimateStarsAbility : public Component {
public:
    Object* starsSupremeObject = nullptr;  // stands there instead of all stars
    FIELDS(starsSupremeObject)

    // One that can rise for ever has no stars.
    void Set(int level, int max, bool hint, bool isUltimate);
};
