#pragma once
#include "ui/battle/BattleScene.h"

// Base class for the screens of all battles outside of the campaign.
class SideScene : public BattleScene {
public:
    // Returns nullptr in the campaign and outside of battles.
    static SideScene* GetCurrentSideScene();

    // Closes the ability cards, the confirmation dialog and the pause panel. The player's choice is skipped.
    void CloseOpenDialogs();
    bool IsTopmostScreen() const override;
};
