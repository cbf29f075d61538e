#pragma once
#include "modes/tournament/views/UIFindOpponent_PlayerView.h"
#include "panels/UIView.h"

// The way into a duel: a search that can be cancelled, a look at the opponent, then the loading panel. The back key
// does nothing meanwhile.
class UITournament_FindOpponent : public UIBackableView {
public:
    Object *cancelButton = nullptr, *waitingView = nullptr;
    UIFindOpponent_PlayerView *playerView = nullptr, *opponentView = nullptr;
    FIELDS(cancelButton, waitingView, playerView, opponentView)

    void Show() override;
    // Cancels the search.
    void Hide() override;

private:
    Routine SearchOpponent();
    void SetSearching(bool searching);
    void StartDuel(const HeroPvpData& opponent);

    RoutineHandle waitingHandle;
    Hold backButtonHold;
};
