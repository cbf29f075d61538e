// How the Arena tab follows the seasons. The server defines each season, and stores the leaderboard.
//
// After the tab was opened, KeepSeasonUpdated() runs in the background: it fetches the times of the season, lets the
// player join it, uploads the player's points, and waits for the season's end. Independently of this, OpenLeaderboard()
// shows the leaderboard when the player taps its button.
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

Routine UITournament::KeepSeasonUpdated() {
    while (true) {
        if (!RankedSeason::IsRunning()) co_await FetchSeasonWithSpinner();
        const bool hasFoundSeason = RankedSeason::IsRunning();
        noInternetView->SetActive(!hasFoundSeason);
        if (!hasFoundSeason) co_return;  // the server did not respond; the next opening of the tab tries again

        co_await JoinSeason();
        scoreUpload = RankedSeason::UploadScore();
        const auto hasSeasonEnded = [] { return !RankedSeason::IsRunning(); };
        co_await Until(hasSeasonEnded);
    }
}

// Shows a spinner while the player waits for the server, but only for a few seconds. Then the player can use the tab,
// and only this routine waits.
Routine UITournament::FetchSeasonWithSpinner() {
    const bool isVisible = IsActive() && GetMenuScene()->IsTopmostScreen();
    ScopedHold spinner = isVisible ? ShowSpinner() : ScopedHold();
    auto request = RankedSeason::FetchSeasonTimes();
    const double deadline = GetServerDeadline();
    co_await Until([request, deadline] { return request.IsDone() || HasPassed(deadline); });
    spinner.Release();
    co_await request;
}

// If the player has a rank from the previous season, the menu first shows the end of that season, as soon as no other
// panel is open. That panel grants the rewards and lets the player join the new season, so this function only waits for
// it.
Routine UITournament::JoinSeason() {
    if (!RankedSeason::HasSeasonChanged()) {
        RankedSeason::JoinCurrentSeason();
        co_return;
    }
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
    // If the season has ended in the meantime, the player has no rank any more, and the menu shows the end of the
    // season.
    if (!Save::Tournament.HasRank()) co_return;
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
