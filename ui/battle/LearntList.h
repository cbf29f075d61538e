#pragma once
#include "engine/world/Template.h"

// All that the player has learnt in this battle, each with its name and level; the attacks first.
class LearntList : public Component {
public:
    const Template* rowPrb = nullptr;
    FIELDS(rowPrb)

    void Show();
};
