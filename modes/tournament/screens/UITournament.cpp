// The Arena tab of the menu, from which the player starts duels and free-for-all battles. The tab stays usable while
// the server is slow, so most of this file waits for the season's data in the background. The buttons call a duel a
// single battle, and a free-for-all battle a combat battle.
#include "modes/tournament/screens/UITournament.h"

#include "engine/base/Time.h"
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
#include "ui/menu/MenuGameScene.h"
#include "ui/settings/CloudSaveWaits.h"

COMPONENT(UITournament, UIBackableView);

namespace {
// Returns the real time until which the game waits for a slow server.
double GetServerDeadline() {
    constexpr double timeout = 5;  // seconds
    return Time::RealTimeNow() + timeout;
}

bool HasPassed(double realTime) { return Time::RealTimeNow() >= realTime; }

// Returns false if the next duel is that of the tutorial, which works without a connection.
bool NeedsServer() {
    constexpr int tutorialDuelStep = 1;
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
    if (state != State::Available) return;
    RefreshTournamentView();
    seasonHandle.Kill();
    if (needsServer) Run(seasonHandle, KeepSeasonUpdated(), Segment::Real);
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

// Fetches the season from the server and updates the player's rank when the season changes. If the server fails, the
// routine ends, and the next opening of the tab starts it again.
Routine UITournament::KeepSeasonUpdated() {
    while (true) {
        if (!RankedSeason::IsRunning()) co_await GetArenaTime();
        const bool hasServerFailed = !RankedSeason::IsRunning();
        noInternetView->SetActive(hasServerFailed);
        if (hasServerFailed) co_return;
        co_await JoinSeason();
        scoreUpload = RankedSeason::UploadScore();
        co_await Until([] { return !RankedSeason::IsRunning(); });
    }
}

// If the server is slow, hides the spinner after some seconds, but continues to wait.
Routine UITournament::GetArenaTime() {
    const bool isVisible = IsActive() && GetMenuScene()->IsTopmostScreen();
    ScopedHold spinner = isVisible ? ShowSpinner() : ScopedHold();
    auto request = RankedSeason::FetchSeasonTimes();
    const double deadline = GetServerDeadline();
    co_await Until([request, deadline] { return request.IsDone() || HasPassed(deadline); });
    spinner.Release();
    co_await request;
}

Routine UITournament::JoinSeason() {
    if (RankedSeason::HasSeasonChanged()) co_await WaitForSeasonEndScreen();
    else RankedSeason::JoinCurrentSeason();
}

// Waits until the menu has opened the season end screen. This screen grants the rewards of the previous season and
// assigns the player to the new season.
Routine UITournament::WaitForSeasonEndScreen() {
    if (leaderboardView->IsActive()) leaderboardView->Hide();
    co_await Until([] { return !RankedSeason::HasSeasonChanged(); });
    RefreshTournamentView();
}

void UITournament::OnClickSingleBattle() { GetPanel<UITournament_FindOpponent>().Show(); }

void UITournament::OnClickCombatBattle() {
    if (Save::Tournament.IsNoRank()) GetPanel<UIToast>().ShowRefusal(UITournament_NoRankView::GetRemainingDuelsText());
    else OpenPanel("UILobby");
}

void UITournament::OnClickRewardPreview() { OpenPanel("UITournament_Reward"); }

void UITournament::OnClickLeaderboard() { Run(OpenLeaderboard(), Segment::Real); }

Routine UITournament::OpenLeaderboard() {
    ScopedHold spinner = ShowSpinner();
    const double deadline = GetServerDeadline();  // for the upload and the leaderboard together
    co_await WaitForScoreUpload(deadline);
    auto fetchingEntries = RankedSeason::FetchLeaderboard();
    co_await Until([fetchingEntries, deadline] { return fetchingEntries.IsDone() || HasPassed(deadline); });
    spinner.Release();
    const bool hasLostRank = Save::Tournament.IsNoRank();
    if (hasLostRank) co_return;  // the season has ended, and the menu shows its end instead
    co_await ShowLeaderboard(fetchingEntries.IsDone() ? fetchingEntries.Get() : std::nullopt);
}

// Waits for the upload of the player's points, so that the leaderboard includes them.
Routine UITournament::WaitForScoreUpload(double deadline) {
    co_await Until([this, deadline] { return !scoreUpload || scoreUpload->IsDone() || HasPassed(deadline); });
}

Routine UITournament::ShowLeaderboard(std::optional<std::vector<ArenaRankModel>> entriesFromServer) {
    standing->SetActive(false);
    leaderboardView->SetView(std::move(entriesFromServer));
    co_await Until([this] { return !leaderboardView->IsActive(); });
    standing->SetActive(true);
}
