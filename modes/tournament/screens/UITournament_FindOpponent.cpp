// The search for a duel. The screen pretends to search for some seconds, shows an opponent that Matchmaking has
// generated, and then starts the duel.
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

namespace {
// Returns the duration of the search in seconds. The opponent is then shown for the same time.
double GetStepDuration() { return Tuning().Tournament_WaitingFindOpponentTime; }
}  // namespace

void UITournament_FindOpponent::Show() {
    if (IsActive()) return;
    UIBackableView::Show();
    backButtonHold = AndroidBackButton->Disable();
    Save::Hero.UpdatePower();
    playerView->ShowPlayer();
    Run(waitingHandle, SearchForOpponent());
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

Routine UITournament_FindOpponent::SearchForOpponent() {
    SetSearching(true);
    co_await Seconds(GetStepDuration());
    const std::optional<Matchmaking::Opponent> opponent = Matchmaking::FindRandomOpponent();
    if (!opponent) co_return;  // the player has to cancel the search
    Matchmaking::ReportIfMatchIsUnfair(opponent->Hero);
    SetSearching(false);
    opponentView->ShowOpponent(*opponent);
    co_await Seconds(GetStepDuration());
    StartDuel(opponent->Hero);
}

void UITournament_FindOpponent::StartDuel(const HeroPvpData& opponent) {
    const bool hasStartedLoading = Scenes::PreloadScene(Duel::SceneName);
    if (!hasStartedLoading) {
        Hide();
        return;
    }
    Duel::SetOpponent(opponent);
    PrepareRankedBattle();
    FirebaseManager::OnPlayTournament();
    ShowLoadingScreen();
}

void UITournament_FindOpponent::ShowLoadingScreen() {
    constexpr float duration = 2;  // seconds
    auto openDuel = [] { Scenes::ActivatePreloadedScene(); };
    GetPanel<UILoading>().FillBar(duration, openDuel, {.ShowsHint = true});
}
