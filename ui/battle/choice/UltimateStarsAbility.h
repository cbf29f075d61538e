#pragma once
#include "engine/world/Object.h"

// Shows the level of an ability as stars.
class UltimateStarsAbility : public Component {
public:
    Object* starsSupremeObject = nullptr;  // shown instead of the stars if the ability is an ultimate
    FIELDS(starsSupremeObject)

    // Shows `maxLevel` stars and fills the first `abilityLevel` of them. `isNextStarBlinking` makes the next star
    // blink. Shows no stars if `maxLevel` is greater than the number of available stars.
    void Set(int abilityLevel, int maxLevel, bool isNextStarBlinking, bool isUltimate);
};
