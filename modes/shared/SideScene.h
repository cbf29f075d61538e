#pragma once
#include "ui/battle/BattleScene.h"

// The screens of a battle beside the campaign.
class SideScene : public BattleScene {
public:
    // The one of this battle; nothing elsewhere.
    static SideScene* S();

    // Choices, questions and the pause panel go without an answer: the battle is over, or the next cards come.
    void CloseOpenDialogs();
    bool IsUnobstructed() const override;
};
