#pragma once
#include "content/battle/Ability.h"
#include "engine/screen/Image.h"

// A slot that shows one learnt ability.
class UltimateAbilityItemHUD : public Component {
public:
    Image* abilityIconImg = nullptr;
    FIELDS(abilityIconImg)

    // Shows an empty slot if `ability` is nullptr.
    void ShowAbility(const AbilityEntity* ability);
};
