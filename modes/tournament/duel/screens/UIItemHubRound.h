#pragma once
#include "engine/world/Object.h"
#include "framework/Events.h"

// The mark of one round on a fighter's card.
class UIItemHubRound : public Component {
public:
    Object *tickWinGO = nullptr, *tickLoseGO = nullptr;
    FIELDS(tickWinGO, tickLoseGO)

    // A mark that is new pops in; a round that is neither won nor lost has none.
    void SetActive(TournamentRoundResult result) {
        tickWinGO->SetActive(result == TournamentRoundResult::Win);
        tickLoseGO->SetActive(result == TournamentRoundResult::Lose);
    }
};
