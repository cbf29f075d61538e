// How the Arena tab follows the seasons. The server defines each season, and stores the leaderboard.
//
// After the tab was opened, KeepSeasonUpdated() runs in the background:
// 1. It fetches the start and the end of the season.
// 2. The player joins the season.
// 3. It uploads the player's points, and waits for the end of the season.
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

// Ends if the server does not respond. The next opening of the tab starts it again.
Routine UITournament::KeepSeasonUpdated() {
    while (true) {
        if (!RankedSeason::IsRunning()) co_await FetchSeasonWithSpinner();
        const bool hasServerFailed = !RankedSeason::IsRunning();
        noInternetView->SetActive(hasServerFailed);
        if (hasServerFailed) co_return;

        const bool hasPlayedInPreviousSeason = RankedSeason::HasSeasonChanged();
        if (hasPlayedInPreviousSeason) co_await WaitUntilMenuHasJoinedSeason();
        else RankedSeason::JoinCurrentSeason();

        scoreUpload = RankedSeason::UploadScore();
        co_await Until([] { return !RankedSeason::IsRunning(); });
    }
}

// Waits for the server's response. After a few seconds, hides the spinner, so that the player can use the tab even if
// the server is slow.
Routine UITournament::FetchSeasonWithSpinner() {
    const bool isVisible = IsActive() && GetMenuScene()->IsTopmostScreen();
    ScopedHold spinner = isVisible ? ShowSpinner() : ScopedHold();
    auto request = RankedSeason::FetchSeasonTimes();
    const double deadline = GetServerDeadline();
    co_await Until([request, deadline] { return request.IsDone() || HasPassed(deadline); });
    spinner.Release();
    co_await request;
}

// As soon as no other panel is open, the menu shows the end of the previous season. That panel grants the rewards, and
// lets the player join the new season.
Routine UITournament::WaitUntilMenuHasJoinedSeason() {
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
