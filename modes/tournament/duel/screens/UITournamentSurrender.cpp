#include "modes/tournament/duel/TournamentGameManager.h"
#include "panels/UIView.h"

namespace {
// A panel that asks whether the player wants to give up. It closes when the duel ends.
class UITournamentSurrender : public UIView {
public:
    ACTIONS(LeaveOnClicked, ContinueOnClicked)

private:
    void OnWake() override {
        Listen(On::TournamentVictory, &UITournamentSurrender::ContinueOnClicked);
        Listen(On::TournamentDefeat, &UITournamentSurrender::ContinueOnClicked);
    }
    void LeaveOnClicked() {
        Hide();
        TournamentGameManager::GetCurrent()->EndDuelBySurrender(TournamentRoundResult::Lose);
    }
    void ContinueOnClicked() { Hide(); }
};
COMPONENT(UITournamentSurrender, UIView);
}  // namespace
