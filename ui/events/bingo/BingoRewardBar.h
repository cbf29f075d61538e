#pragma once
#include "engine/world/Object.h"

// Shows the rewards around the bingo card. Each reward is at the end of the line that earns it.
class BingoRewardBar : public Component {
public:
    // Rows of slots. Each slot shows one reward.
    Object *bingoUpContent = nullptr, *bingoLeftContent = nullptr, *bingoRightContent = nullptr;
    FIELDS(bingoUpContent, bingoLeftContent, bingoRightContent)

    // Shows all rewards. Rewards that were already granted are grey and have a check mark.
    void SpawnBingoItem();

protected:
    void OnWake() override;
};
