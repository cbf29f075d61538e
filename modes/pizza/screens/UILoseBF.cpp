/*
 * Waits for the end of the hero's death after a defeat, and then shows the score, the reason and a
 * way back to the menu.
 */
#include "battle/fight/ResultFanfare.h"
#include "modes/pizza/ZoneBFData.h"
#include "modes/shared/SideBattle.h"

namespace {
// The panel for a lost pizza battle. The player keeps the collected pizzas.
class UILoseBF : public UIBackableView {
public:
    Text *txtScore = nullptr, *txtWhy = nullptr;
    FIELDS_AFTER(UIBackableView, txtScore, txtWhy)
    ACTIONS(OnClickTapToContinue)

    void OnClickTapToContinue() { SideBattle::GetCurrent()->ReturnToMenu(); }

private:
    void OnWake() override { Listen(On::LoseGame, &UILoseBF::OnLoseGame); }

    // FinishBattle() stops the game time before it posts the defeat, so the panel runs in real
    // time.
    void OnLoseGame() { Run(ShowAfterDeath(), Segment::Real); }

    Routine ShowAfterDeath() {
        co_await GetPlayer()->GetDeathRoutine();
        Show();
        txtScore->SetText(std::to_string(Live::ZoneBF.Pizza));
        ShowReason();
        PlayDefeatFanfare();
    }

    void ShowReason() {
        const int pizzasForFirstStar = Live::ZoneBF.GetPizzasRequiredForStar(0);
        // Death is checked first, because a dead hero loses even with enough pizzas for a star.
        // Otherwise, the text names the number of pizzas that was missed.
        if (GetPlayer()->IsDead()) txtWhy->SetTerm("Pizza/Fallen");
        else txtWhy->SetTerm("Pizza/TooFew", {pizzasForFirstStar});
    }

    bool AndroidBackClick() override {
        OnClickTapToContinue();
        return false;
    }
};
COMPONENT(UILoseBF, UIBackableView);
}  // namespace
