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

COMPONENT(UITournament, UIBackableView)

namespace {
constexpr double serverTimeout = 5;  // seconds to wait for a slow server
}  // namespace

void UITournament::Show() {
    bool isLocked = !Save::User.HasCompletedZone(Constant::UnlockArena);
    bool isInTutorial = Save::Tutorial.IsAtStep(Lesson::Arena, 1);  // the first duel in the tutorial needs no server
    bool isOffline = !isLocked && !isInTutorial && !RankedSeason::HasServerConnection();
    UIBackableView::Show();
    txtRequire->SetText(Format("{0} {1}", Tr("Complete Zone To Unlock"), Constant::UnlockArena + 1));
    unlockRequireView->SetActive(isLocked);
    noInternetView->SetActive(isOffline);
    standing->SetActive(!isLocked && !isOffline);
    if (!standing->IsSelfActive()) return;

    RefreshTournamentView();
    seasonHandle.Kill();
    if (!isInTutorial) Run(seasonHandle, KeepSeasonUpdated(), Segment::Real);
}

void UITournament::Hide() {
    if (leaderboardView->IsActive()) leaderboardView->Hide();
    UIBackableView::Hide();
}

void UITournament::RefreshTournamentView() {
    bool isRanked = !Save::Tournament.IsNoRank();
    noRankView->Owner().SetActive(!isRanked);
    rankView->Owner().SetActive(isRanked);
    if (isRanked) rankView->SetView();
    else noRankView->SetView();
    singleBattleButton->SetToggle(true);
    combatBattleButton->SetToggle(isRanked);
    leaderboardButton->SetActive(isRanked);
}

// Fetches the season from the server and updates the player's rank when the season changes. If the server fails, the
// routine ends, and the next opening of the tab starts it again.
Routine UITournament::KeepSeasonUpdated() {
    for (;;) {
        if (!RankedSeason::IsRunning()) co_await GetArenaTime();
        noInternetView->SetActive(!RankedSeason::IsRunning());
        if (!RankedSeason::IsRunning()) co_return;

        if (RankedSeason::HasSeasonChanged()) co_await WaitForSeasonEndScreen();
        else RankedSeason::JoinCurrentSeason();
        upload = RankedSeason::UploadScore();
        co_await Until([] { return !RankedSeason::IsRunning(); });
    }
}

// Fetches the season's times from the server. Shows a spinner only if this tab is visible.
Routine UITournament::GetArenaTime() {
    Hold spinner;
    if (IsActive() && MenuGameScene::S()->IsTopmostScreen()) spinner = ShowSpinner();
    auto request = RankedSeason::FetchSeasonTimes();
    co_await Until([request, deadline = Time::NowIncludingPauses() + serverTimeout] {
        return request.IsDone() || Time::NowIncludingPauses() >= deadline;
    });
    spinner.Release();
    co_await request;
}

// Waits until the menu has shown the end of the season and granted its rewards.
Routine UITournament::WaitForSeasonEndScreen() {
    if (leaderboardView->IsActive()) leaderboardView->Hide();
    co_await Until([] { return !RankedSeason::HasSeasonChanged(); });
    RefreshTournamentView();
}

void UITournament::OnClickSingleBattle() { GetPanel<UITournament_FindOpponent>().Show(); }

void UITournament::OnClickCombatBattle() {
    if (Save::Tournament.IsNoRank()) GetPanel<UIToast>().Show(UITournament_NoRankView::GetRemainingDuelsText());
    else UISceneLoader::S().LoadUI("UILobby");
}

void UITournament::OnClickRewardPreview() { UISceneLoader::S().LoadUI("UITournament_Reward"); }

void UITournament::OnClickLeaderboard() { Run(OpenLeaderboard(), Segment::Real); }

Routine UITournament::OpenLeaderboard() {
    Hold spinner = ShowSpinner();
    double deadline = Time::NowIncludingPauses() + serverTimeout;
    // Waits until the player's points have been uploaded, so that the leaderboard includes them.
    co_await Until([this, deadline] { return !upload || upload->IsDone() || Time::NowIncludingPauses() >= deadline; });
    auto entries = RankedSeason::FetchLeaderboard();
    co_await Until([entries, deadline] { return entries.IsDone() || Time::NowIncludingPauses() >= deadline; });
    spinner.Release();
    if (Save::Tournament.IsNoRank()) co_return;  // the season has ended while the data was loading

    standing->SetActive(false);
    leaderboardView->SetView(entries.IsDone() ? entries.Get() : std::nullopt);
    co_await Until([this] { return !leaderboardView->IsActive(); });
    standing->SetActive(true);
}
