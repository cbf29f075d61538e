#pragma once
#include "engine/world/Object.h"

// Adds the bonuses of the player's equipment sets to a hero.
class SetEquipmentApplyAbility : public Component {
public:
    // Adds the bonuses on the first call. Later calls have no effect.
    void Apply();

private:
    // Adds a bonus such as "Thor_4", for four pieces of the set Thor.
    void AddSetBonus(const std::string& bonusName);
    bool applied = false;
};
