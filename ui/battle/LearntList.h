#pragma once
#include "engine/world/Template.h"

// Lists the abilities that the player has learnt in this battle. Attacks come first.
class LearntList : public Component {
public:
    const Template* rowPrb = nullptr;
    FIELDS(rowPrb)

    void ShowLearntAbilities();
};
