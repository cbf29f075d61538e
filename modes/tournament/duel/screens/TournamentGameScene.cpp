#include "modes/shared/SideScene.h"
#include "modes/tournament/duel/TournamentGameManager.h"
#include "panels/dialogs/UIConfirm.h"

namespace {
// The screens of a duel. The back key asks whether the player gives up; going to the background does so without asking.
class TournamentGameScene : public SideScene {
public:
    ACTIONS(ShowSurrender)

    // The duel goes on meanwhile. Nothing is asked while something else is open, or once the match is decided.
    void ShowSurrender() {
        if (!IsUnobstructed()) return;
        auto giveUp = [] { TournamentGameManager::S()->QuickEndGame(TournamentRoundResult::Lose); };
        GetPanel<UIConfirm>().OnShow(ConfirmType::NoYes, "Tournament/Title_Surrender", "Tournament/Desc_Surrender",
                                     true, giveUp, {});
    }

private:
    void OnBackButton() override { ShowSurrender(); }
    void OnBackground() override { TournamentGameManager::S()->OnBackground(); }
};
COMPONENT(TournamentGameScene, SideScene)
}  // namespace
