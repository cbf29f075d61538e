#pragma once
#include "content/progression/Equipment.h"
#include "engine/world/Object.h"

// Adds the bonuses of the player's equipment sets to a hero.
class SetEquipmentApplyAbility : public Component {
public:
    // Adds the bonuses on the first call. Later calls have no effect.
    void Apply();

private:
    // Adds the bonuses for which the player wears enough pieces of the set.
    void AddBonusesOfSet(SetEquipmentType equipmentSet);
    void AddSetBonus(SetEquipmentType equipmentSet, int requiredPieceCount);
    bool applied = false;
};
