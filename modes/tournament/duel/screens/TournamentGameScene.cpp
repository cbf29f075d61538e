#include "modes/tournament/duel/screens/TournamentGameScene.h"

#include "modes/tournament/duel/TournamentGameManager.h"
#include "panels/dialogs/UIConfirm.h"

COMPONENT(TournamentGameScene, SideScene)

void TournamentGameScene::ShowSurrender() {
    if (!IsFree()) return;
    auto giveUp = [] { TournamentGameManager::S()->QuickEndGame(TournamentRoundResult::Lose); };
    Panel<UIConfirm>().OnShow(ConfirmType::NoYes, "Tournament/Title_Surrender", "Tournament/Desc_Surrender", true,
                              giveUp, {});
}

void TournamentGameScene::OnBackground() { TournamentGameManager::S()->OnBackground(); }
