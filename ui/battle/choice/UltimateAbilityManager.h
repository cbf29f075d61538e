#pragma once
#include "content/battle/Ability.h"
#include "engine/world/Object.h"

// What the player has learnt in this run, in that order, and how much room is left.
class UltimateAbilityManager : public Component {
public:
    Object *attackHud = nullptr, *defenseHud = nullptr;
    FIELDS(attackHud, defenseHud)

    void Show();

private:
    using Row = std::vector<const AbilityEntity*>;
    void Show(Object& hud, Row& row, AbilityStyle style);

    Row attacks, others;
};
