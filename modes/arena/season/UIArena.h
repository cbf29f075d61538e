#pragma once
#include "modes/tournament/lists/UITournament_RankItem.h"
#include "panels/UIView.h"

// The arena screen with the leaderboard and a button to start a match. Shows a message instead if the arena is locked,
// the game is offline, or the player is signed out.
class UIArena : public UIBackableView {
public:
    Object *objLock = nullptr, *objNetwork = nullptr, *objLogin = nullptr;  // messages
    Object *objBottom = nullptr, *objRank = nullptr;                        // the start buttons and the leaderboard
    Text* txtLock = nullptr;
    UITournament_RankItem* selfItem = nullptr;  // stays visible while the list scrolls
    RowList* sv = nullptr;
    Object *btnStart = nullptr, *btnStartError = nullptr;
    FIELDS_AFTER(UIBackableView, objLock, objNetwork, objLogin, objBottom, objRank, txtLock, selfItem, sv, btnStart,
                 btnStartError)
    ACTIONS(Play)

    void Show() override;
    void Hide() override;
    // Starts the search for an opponent.
    void Play();
    // Returns the entries of the leaderboard, sorted by rank.
    const std::vector<ArenaRankModel>& GetEntries() const { return Data; }

private:
    enum class State { Locked, Offline, SignedOut, SignedIn };
    static State GetState();
    RowList& LeaderboardRows() const { return *sv; }
    void ShowState(State state);
    // Shows the current state. Players who are signed in also see the leaderboard.
    void UpdateScreen();
    void ReLoad() { UpdateScreen(); }
    Routine FollowSeason();
    Routine LoadLeaderboard();
    void RememberPlayerRank();
    void ShowLeaderboard();
    // Returns nullptr if the player is not on the leaderboard.
    const ArenaRankModel* FindPlayerEntry() const;

    std::vector<ArenaRankModel> Data;  // see GetEntries()
    RoutineHandle followingSeason;
};
