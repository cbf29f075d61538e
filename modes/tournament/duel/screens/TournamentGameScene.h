#pragma once
#include "modes/shared/SideScene.h"

// The screens of a duel. The back key asks whether the player gives up; going to the background does so without asking.
class TournamentGameScene : public SideScene {
public:
    ACTIONS(ShowSurrender)

    // Asks; the duel goes on meanwhile. Nothing happens while something else is open, or the match is decided.
    void ShowSurrender();

protected:
    void OnBackKey() override { ShowSurrender(); }
    void OnBackground() override;
};
