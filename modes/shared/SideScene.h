#pragma once
#include "ui/battle/BattleScene.h"

// Base class for the screens of all battles outside of the campaign.
class SideScene : public BattleScene {
public:
    // Returns nullptr in the campaign and outside of battles.
    static SideScene* S();

    // Closes cards, questions and the pause panel without a choice.
    void CloseOpenDialogs();
    bool IsUnobstructed() const override;
};
