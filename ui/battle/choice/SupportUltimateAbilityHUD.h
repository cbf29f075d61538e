#pragma once
#include "content/battle/Ability.h"
#include "engine/world/Template.h"

// A row of icons on the card of an offered ability. Shows which attacks need this ability to become an ultimate.
class SupportUltimateAbilityHUD : public Component {
public:
    Object* supremeContent = nullptr;
    const Template* supremeItemPrefab = nullptr;
    FIELDS(supremeContent, supremeItemPrefab)

    // Hides the row if `supportedAttacks` is empty.
    void Show(const std::vector<const AbilityEntity*>& supportedAttacks);
};
