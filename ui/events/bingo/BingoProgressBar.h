#pragma once
#include "engine/screen/ProgressBar.h"
#include "engine/world/Template.h"

// How many numbers of the card were drawn, with a chest at each count that brings one.
class BingoProgressBar : public Component {
public:
    ProgressBar* fillBar = nullptr;
    Box* listMilestoneChest = nullptr;  // as long as the bar
    const Template* chestPrb = nullptr;
    FIELDS(fillBar, listMilestoneChest, chestPrb)

    // Shows the bar and the chests as the record has them.
    void Setup();
};
