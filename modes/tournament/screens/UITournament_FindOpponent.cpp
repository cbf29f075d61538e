#include "modes/tournament/screens/UITournament_FindOpponent.h"

#include "engine/world/Scene.h"
#include "modes/shared/RankedBattle.h"
#include "modes/tournament/duel/Duel.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UILoading.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "services/analytics/FirebaseManager.h"

COMPONENT(UITournament_FindOpponent, UIBackableView);

void UITournament_FindOpponent::Show() {
    if (IsActive()) return;
    UIBackableView::Show();
    backButtonHold = AndroidBackButton->Disable();
    Save::Hero.UpdatePower();
    playerView->ShowPlayer();
    Run(waitingHandle, SearchOpponent());
}

void UITournament_FindOpponent::Hide() {
    waitingHandle.Kill();
    backButtonHold = {};
    UIBackableView::Hide();
}

void UITournament_FindOpponent::SetSearching(bool isSearching) {
    cancelButton->SetActive(isSearching);
    waitingView->SetActive(isSearching);
    opponentView->Owner().SetActive(!isSearching);
}

Routine UITournament_FindOpponent::SearchOpponent() {
    SetSearching(true);
    co_await Seconds(Tuning().Tournament_WaitingFindOpponentTime);
    const std::optional<Matchmaking::Opponent> opponent = Matchmaking::FindRandomOpponent();
    if (!opponent) co_return;  // keeps searching until the player cancels

    SetSearching(false);
    opponentView->ShowOpponent(*opponent);
    co_await Seconds(Tuning().Tournament_WaitingFindOpponentTime);
    StartDuel(opponent->Hero);
}

void UITournament_FindOpponent::StartDuel(const HeroPvpData& opponent) {
    const bool sceneExists = Scenes::PreloadScene(Duel::SceneName);
    if (!sceneExists) {
        Hide();
        return;
    }
    Duel::SetOpponent(opponent);
    PrepareRankedBattle();
    FirebaseManager::OnPlayTournament();
    constexpr float loadingScreenDuration = 2;  // seconds
    constexpr bool fromStart = true, showHint = true;
    GetPanel<UILoading>().Loading(
        loadingScreenDuration, [] { Scenes::ActivatePreloadedScene(); }, fromStart, showHint);
}
