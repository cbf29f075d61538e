// The Arena tab of the menu, where the player starts ranked battles. The names of the buttons call a duel a single
// battle, and a free-for-all battle a combat battle. ArenaSeason.cpp keeps the tab up to date with the server.
#include "modes/tournament/screens/UITournament.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "framework/Constant.h"
#include "modes/tournament/screens/UITournament_FindOpponent.h"
#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/UIToast.h"
#include "save/events/Tournament.h"
#include "save/player/Tutorial.h"
#include "save/player/User.h"
#include "services/account/RankedSeason.h"

COMPONENT(UITournament, UIBackableView);

namespace {
// Returns false if the next duel is that of the tutorial, which works without a connection.
bool NeedsServer() {
    constexpr int tutorialDuelStep = 1;  // step of the lesson in which the player fights the duel
    const bool isTutorialDuelNext = Save::Tutorial.IsAtStep(Lesson::Arena, tutorialDuelStep);
    return !isTutorialDuelNext;
}
}  // namespace

UITournament::State UITournament::GetArenaState(bool isServerRequired) {
    const bool isUnlocked = Save::User.HasCompletedZone(Constant::UnlockArena);
    if (!isUnlocked) return State::Locked;
    if (isServerRequired && !RankedSeason::HasServerConnection()) return State::Offline;
    return State::Available;
}

void UITournament::Show() {
    const bool needsServer = NeedsServer();
    const State state = GetArenaState(needsServer);
    UIBackableView::Show();
    ShowState(state);
    if (state != State::Available) return;  // if the tab already follows a season, it continues to do so
    RefreshTournamentView();
    if (needsServer) Run(seasonHandle, KeepSeasonUpdated(), Segment::Real);
    else seasonHandle.Kill();  // messages of the server would disturb the tutorial
}

void UITournament::ShowState(State state) {
    const int requiredZoneNumber = Constant::UnlockArena + 1;
    txtRequire->SetText(Format("{0} {1}", Tr("Complete Zone To Unlock"), requiredZoneNumber));
    unlockRequireView->SetActive(state == State::Locked);
    noInternetView->SetActive(state == State::Offline);
    standing->SetActive(state == State::Available);
}

void UITournament::Hide() {
    if (leaderboardView->IsActive()) leaderboardView->Hide();
    UIBackableView::Hide();
}

void UITournament::RefreshTournamentView() {
    const bool isRanked = Save::Tournament.HasRank();
    noRankView->Owner().SetActive(!isRanked);
    rankView->Owner().SetActive(isRanked);
    if (isRanked) rankView->SetView();
    else noRankView->SetView();
    UpdateButtons();
}

// Duels are always available. Free-for-all battles and the leaderboard require a rank.
void UITournament::UpdateButtons() {
    const bool isRanked = Save::Tournament.HasRank();
    singleBattleButton->SetToggle(true);
    combatBattleButton->SetToggle(isRanked);
    leaderboardButton->SetActive(isRanked);
}

void UITournament::OnClickSingleBattle() { GetPanel<UITournament_FindOpponent>().Show(); }

void UITournament::OnClickCombatBattle() {
    if (Save::Tournament.HasRank()) OpenPanel("UILobby");
    else GetPanel<UIToast>().ShowRefusal(UITournament_NoRankView::GetRemainingDuelsText());
}

void UITournament::OnClickRewardPreview() { OpenPanel("UITournament_Reward"); }
