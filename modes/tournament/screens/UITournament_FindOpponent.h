#pragma once
#include "modes/tournament/views/UIFindOpponent_PlayerView.h"
#include "panels/UIView.h"

// Searches for an opponent, shows the opponent, and loads the duel. The player can cancel the search with the button,
// but not with the back key.
class UITournament_FindOpponent : public UIBackableView {
public:
    Object *cancelButton = nullptr, *waitingView = nullptr;
    UIFindOpponent_PlayerView *playerView = nullptr, *opponentView = nullptr;
    FIELDS(cancelButton, waitingView, playerView, opponentView)

    void Show() override;
    // Closes the panel and cancels the search.
    void Hide() override;

private:
    Routine SearchForOpponent();
    void SetSearching(bool isSearching);
    void StartDuel(const HeroPvpData& opponent);
    void ShowLoadingScreen();

    RoutineHandle waitingHandle;
    ScopedHold backButtonHold;
};
