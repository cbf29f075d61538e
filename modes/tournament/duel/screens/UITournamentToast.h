#pragma once
#include "engine/screen/Text.h"
#include "framework/Events.h"

// The banners of a duel, one at a time. A routine of these shows its banner for as long as it runs, and no
// finger reaches what lies behind it.
class UITournamentToast : public Component {
public:
    Text *roundNameText = nullptr, *cooldownText = nullptr, *resultText = nullptr, *freeText = nullptr;
    Object *roundBand = nullptr, *resultBand = nullptr, *freeBand = nullptr, *tiebreakBand = nullptr;
    Object* startBattleText = nullptr;
    Object *blockRaycast = nullptr, *anim2SwordStartBattle = nullptr, *effectWin = nullptr;
    FIELDS(roundNameText, cooldownText, resultText, freeText, roundBand, resultBand, freeBand, tiebreakBand,
           startBattleText, blockRaycast, anim2SwordStartBattle, effectWin)

    // "Round 2", counted from 1.
    Routine EnterNewRound(int round);
    // 3, 2, 1.
    Routine StartCooldown();
    Routine EndRoundResult(TournamentRoundResult result);
    // The same for the last round, with fireworks for a winner.
    Routine EndMatchResult(TournamentRoundResult result);
    Routine ShowToast(std::string term);

    // These two pass by themselves while the fight goes on, and let fingers through.
    void ShowStartBattle();
    void ShowTieBreakBattle();

private:
    Routine ShowBanner(Object* banner, float duration);
    Routine ShowBlockingBanner(Object* banner, float duration);
    Routine ClashSwords();
    void ShowBannerBriefly(Object& banner);

    RoutineHandle passing;
};
