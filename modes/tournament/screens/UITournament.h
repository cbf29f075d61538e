#pragma once
#include "engine/device/Task.h"
#include "modes/tournament/lists/UITournament_LeaderboardView.h"
#include "modes/tournament/views/UITournament_NoRankView.h"
#include "modes/tournament/views/UITournament_RankView.h"
#include "panels/UIToggleButton.h"
#include "panels/UIView.h"

// The Arena tab: where the player stands in the season, and the ways into its battles. It keeps his standing in step
// with the server, from its first opening on also while another tab is shown.
class UITournament : public UIBackableView {
public:
    Object *unlockRequireView = nullptr, *noInternetView = nullptr;
    Text* txtRequire = nullptr;
    Object* standing = nullptr;  // all that a locked or cut-off player does not see, and the leaderboard covers
    UITournament_NoRankView* noRankView = nullptr;
    UITournament_RankView* rankView = nullptr;
    UITournament_LeaderboardView* leaderboardView = nullptr;
    UIToggleButton *singleBattleButton = nullptr, *combatBattleButton = nullptr;
    Object* leaderboardButton = nullptr;
    FIELDS(unlockRequireView, noInternetView, txtRequire, standing, noRankView, rankView, leaderboardView,
           singleBattleButton, combatBattleButton, leaderboardButton)
    ACTIONS(OnClickSingleBattle, OnClickCombatBattle, OnClickLeaderboard, OnClickRewardPreview)

    void Show() override;
    void Hide() override;

    // To a duel.
    void OnClickSingleBattle();
    // To the lobby of the free-for-all, for those who have a rank.
    void OnClickCombatBattle();
    void OnClickLeaderboard();
    void OnClickRewardPreview();

private:
    void RefreshTournamentView();
    Routine KeepSeasonUpdated();
    Routine GetArenaTime();
    Routine ShowSeasonEnd();
    Routine OpenLeaderboard();

    RoutineHandle seasonHandle;
    std::optional<Task<>> upload;  // the last one
};
