#pragma once
#include "engine/screen/ProgressBar.h"
#include "engine/world/Template.h"

// Shows how many numbers of the bingo card have been drawn, with a chest at each milestone.
class BingoProgressBar : public Component {
public:
    ProgressBar* fillBar = nullptr;
    Box* listMilestoneChest = nullptr;  // contains the chests; has the same width as the bar
    const Template* chestPrb = nullptr;
    FIELDS(fillBar, listMilestoneChest, chestPrb)

    // Updates the bar and the chests from the saved game.
    void Setup();
};
