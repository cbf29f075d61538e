// How the Arena tab waits for the server. The server defines the season, and stores the leaderboard.
//
// The tab follows the season in the background, so that the player can use the tab at once. Only the leaderboard makes
// the player wait, and only for a few seconds.
#include "engine/base/Time.h"
#include "modes/tournament/screens/UITournament.h"
#include "save/events/Tournament.h"
#include "services/account/RankedSeason.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/settings/CloudSaveWaits.h"

namespace {
// Returns the real time until which the player waits for a slow server.
double GetServerDeadline() {
    constexpr double timeout = 5;  // seconds
    return Time::RealTimeNow() + timeout;
}

bool HasPassed(double realTime) { return Time::RealTimeNow() >= realTime; }
}  // namespace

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

// Shows a spinner only for the first seconds, so that the player can use the tab even if the server is slow.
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
