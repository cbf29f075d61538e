#pragma once
#include "engine/screen/Text.h"
#include "framework/Events.h"

// The banners of a duel, shown one at a time. Each routine shows a banner while it runs, and blocks input to everything
// behind the banner.
class UITournamentToast : public Component {
public:
    Text *roundNameText = nullptr, *cooldownText = nullptr, *resultText = nullptr, *freeText = nullptr;
    Object *roundBand = nullptr, *resultBand = nullptr, *freeBand = nullptr, *tiebreakBand = nullptr;
    Object* startBattleText = nullptr;
    Object *blockRaycast = nullptr, *anim2SwordStartBattle = nullptr, *effectWin = nullptr;
    FIELDS(roundNameText, cooldownText, resultText, freeText, roundBand, resultBand, freeBand, tiebreakBand,
           startBattleText, blockRaycast, anim2SwordStartBattle, effectWin)

    // Shows a text such as "Round 2" at the start of a round. `roundNumber` counts from 1.
    Routine EnterNewRound(int roundNumber);
    // Counts down from 3 to 1 before the fight.
    Routine CountDownToFight();
    Routine StartCooldown() { return CountDownToFight(); }
    // Shows the result at the end of a round.
    Routine ShowRoundResult(TournamentRoundResult roundResult);
    Routine EndRoundResult(TournamentRoundResult roundResult) { return ShowRoundResult(roundResult); }
    // Shows the result of the duel, with fireworks for a win.
    Routine ShowDuelResult(TournamentRoundResult result);
    Routine ShowToast(std::string translationKey);

    // Shows a banner that disappears automatically and does not block input.
    void ShowStartBattle();
    void ShowTieBreakBattle();

private:
    Routine ShowBanner(Object* banner, float duration);
    Routine ShowBannerAndBlockInput(Object* banner, float duration);
    Routine PlaySwordAnimation();
    void ShowBannerBriefly(Object* banner);

    RoutineHandle passing;
};
