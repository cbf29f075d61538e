#pragma once
#include "engine/world/Object.h"

// The rewards around the bingo card, each at the end of the line that brings it.
class BingoRewardBar : public Component {
public:
    // The parts of each bar are places for one reward each.
    Object *bingoUpContent = nullptr, *bingoLeftContent = nullptr, *bingoRightContent = nullptr;
    FIELDS(bingoUpContent, bingoLeftContent, bingoRightContent)

    // Shows them all; those that were paid are grey and ticked off.
    void SpawnBingoItem();

protected:
    void OnWake() override;
};
