#pragma once
#include "content/battle/Ability.h"
#include "engine/screen/Image.h"

// Room for one ability that was learnt.
class UltimateAbilityItemHUD : public Component {
public:
    Image* abilityIconImg = nullptr;
    FIELDS(abilityIconImg)

    // Nothing: it is free.
    void Set(const AbilityEntity* ability);
};
