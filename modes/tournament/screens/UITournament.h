#pragma once
#include "engine/device/Task.h"
#include "modes/tournament/lists/UITournament_LeaderboardView.h"
#include "modes/tournament/views/UITournament_NoRankView.h"
#include "modes/tournament/views/UITournament_RankView.h"
#include "panels/UIToggleButton.h"
#include "panels/UIView.h"

// The Arena tab, with the player's rank and the buttons for ranked battles. After it has been opened once, it keeps the
// rank synchronized with the server, even while another tab is open.
class UITournament : public UIBackableView {
public:
    Object *unlockRequireView = nullptr, *noInternetView = nullptr;
    Text* txtRequire = nullptr;
    Object* standing = nullptr;  // hidden if the arena is locked or offline, or while the leaderboard is open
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

    // Starts the search for a duel.
    void OnClickSingleBattle();
    // Opens the lobby of the free-for-all battle. Requires a rank.
    void OnClickCombatBattle();
    void OnClickLeaderboard();
    void OnClickRewardPreview();

private:
    enum class State { Locked, Offline, Available };
    static State GetArenaState(bool isServerRequired);
    // Shows the tab's content, or a message if the arena is locked or offline.
    void ShowState(State state);
    void RefreshTournamentView();
    void UpdateButtons();
    Routine KeepSeasonUpdated();
    Routine JoinSeason();
    // Fetches the season's times from the server. Shows a spinner if this tab is visible.
    Routine FetchSeasonWithSpinner();
    Routine GetArenaTime() { return FetchSeasonWithSpinner(); }
    Routine OpenLeaderboard();
    Routine WaitForScoreUpload(double deadline);
    // Shows the leaderboard until the player closes it. `entriesFromServer` is nullopt if the server did not respond.
    Routine ShowLeaderboard(std::optional<std::vector<ArenaRankModel>> entriesFromServer);

    RoutineHandle seasonHandle;
    std::optional<Task<>> scoreUpload;  // the most recent upload of the player's points; the leaderboard waits for it
};
