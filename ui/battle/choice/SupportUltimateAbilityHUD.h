#pragma once
#include "content/battle/Ability.h"
#include "engine/world/Template.h"

// The attacks that an ability lifts to their ultimate.
class SupportUltimateAbilityHUD : public Component {
public:
    Object* supremeContent = nullptr;
    const Template* supremeItemPrefab = nullptr;
    FIELDS(supremeContent, supremeItemPrefab)

    void Show(const std::vector<const AbilityEntity*>& lifted);
};
