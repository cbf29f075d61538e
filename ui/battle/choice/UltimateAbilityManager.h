#pragma once
#include "content/battle/Ability.h"
#include "engine/world/Object.h"

// Shows the abilities that the player has learnt in this run, in the order in which they were learnt. Also shows the
// empty slots.
class UltimateAbilityManager : public Component {
public:
    Object *attackHud = nullptr, *defenseHud = nullptr;
    FIELDS(attackHud, defenseHud)

    void ShowLearntAbilities();

private:
    using Row = std::vector<const AbilityEntity*>;
    void ShowAbilityRow(Object& hud, Row& abilities, AbilityStyle style);

    Row attacks, others;
};
