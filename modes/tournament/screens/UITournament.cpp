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
constexpr double patience = 5;  // seconds for which a slow server holds the player up
}  // namespace

void UITournament::Show() {
    bool isLocked = !Save::User.HasCompleted(Constant::UnlockArena);
    bool isTaught = Save::Tutorial.IsAtStep(Lesson::Arena, 1);  // his first duel waits for no server
    bool isCutOff = !isLocked && !isTaught && !RankedSeason::IsReachable();
    UIBackableView::Show();
    txtRequire->SetText(Format("{0} {1}", Tr("Complete Zone To Unlock"), Constant::UnlockArena + 1));
    unlockRequireView->SetActive(isLocked);
    noInternetView->SetActive(isCutOff);
    standing->SetActive(!isLocked && !isCutOff);
    if (!standing->IsSelfActive()) return;

    RefreshTournamentView();
    seasonHandle.Kill();
    if (!isTaught) Run(seasonHandle, KeepSeasonUpdated(), {}, Segment::Real);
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

// A server that fails is asked again at the next opening.
Routine UITournament::KeepSeasonUpdated() {
    for (;;) {
        if (!RankedSeason::IsRunning()) co_await GetArenaTime();
        noInternetView->SetActive(!RankedSeason::IsRunning());
        if (!RankedSeason::IsRunning()) co_return;

        if (RankedSeason::HasSeasonChanged()) co_await ShowSeasonEnd();
        else RankedSeason::JoinCurrentSeason();
        upload = RankedSeason::PostScore();
        co_await Until([] { return !RankedSeason::IsRunning(); });
    }
}

// Who is busy on another tab is not held up at all.
Routine UITournament::GetArenaTime() {
    Hold spinner;
    if (IsActive() && MenuGameScene::S()->IsUnobstructed()) spinner = ShowSpinner();
    auto answer = RankedSeason::FetchTimes();
    co_await Until(
        [answer, limit = Time::RealNow() + patience] { return answer.IsDone() || Time::RealNow() >= limit; });
    spinner.Release();
    co_await answer;
}

// The menu pays for it as soon as he is free to look.
Routine UITournament::ShowSeasonEnd() {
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

void UITournament::OnClickLeaderboard() { Run(OpenLeaderboard(), {}, Segment::Real); }

Routine UITournament::OpenLeaderboard() {
    Hold spinner = ShowSpinner();
    double limit = Time::RealNow() + patience;
    // First his points, so that his own row is up to date.
    co_await Until([this, limit] { return !upload || upload->IsDone() || Time::RealNow() >= limit; });
    auto tops = RankedSeason::FetchLeaderboard();
    co_await Until([tops, limit] { return tops.IsDone() || Time::RealNow() >= limit; });
    spinner.Release();
    if (Save::Tournament.IsNoRank()) co_return;  // the season has ended meanwhile

    standing->SetActive(false);
    leaderboardView->SetView(tops.IsDone() ? tops.Get() : std::nullopt);
    co_await Until([this] { return !leaderboardView->IsActive(); });
    standing->SetActive(true);
}
