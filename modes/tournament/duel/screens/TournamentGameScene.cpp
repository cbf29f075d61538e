#include "modes/shared/SideScene.h"
#include "modes/tournament/duel/TournamentGameManager.h"
#include "panels/dialogs/UIConfirm.h"

namespace {
// Controls the screens of a duel. The back key asks whether the player wants to give up. If the game moves to the
// background, the player loses the duel.
class TournamentGameScene : public SideScene {
public:
    ACTIONS(ShowSurrender)

    // Asks whether the player wants to give up, while the duel continues. Does nothing if another dialog is open or the
    // duel is decided.
    void ShowSurrender() {
        if (!IsTopmostScreen()) return;
        auto surrender = [] { TournamentGameManager::GetCurrent()->EndDuelBySurrender(TournamentRoundResult::Lose); };
        GetPanel<UIConfirm>().Ask(GreenYesButton, "Tournament/Title_Surrender", "Tournament/Desc_Surrender", surrender);
    }

private:
    void OnBackButton() override { ShowSurrender(); }
    void OnAppEnteredBackground() override { TournamentGameManager::GetCurrent()->OnAppBackgrounded(); }
};
COMPONENT(TournamentGameScene, SideScene);
}  // namespace
