#pragma once
#include "engine/screen/RowList.h"
#include "modes/tournament/lists/UITournament_RankItem.h"
#include "panels/UIView.h"

// The season's leaderboard from the server. If the player is on the leaderboard, their row is also pinned at the
// bottom.
class UITournament_LeaderboardView : public UIBackableView {
public:
    RowList* scrollView = nullptr;
    UITournament_RankItem* selfRankItem = nullptr;
    Text* txtEmpty = nullptr;  // explains why the list has no rows or only one row
    FIELDS(scrollView, selfRankItem, txtEmpty)

    // Shows the entries, sorted by rank. `entriesFromServer` is nullopt if the server did not respond.
    void SetView(std::optional<std::vector<ArenaRankModel>> entriesFromServer);

protected:
    void OnWake() override;

private:
    // Updates all rows. Also called when the player signs in, because this determines which row is the player's.
    void UpdateRows();
    // Explains why the leaderboard is empty, or why the player is alone on it.
    void UpdateEmptyListMessage(bool hasServerResponded);
    void OnUpdateRankItem(Object* row);

    std::vector<ArenaRankModel> mTopModels;
};
