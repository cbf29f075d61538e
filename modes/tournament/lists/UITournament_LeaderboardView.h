#pragma once
#include "engine/screen/RowList.h"
#include "modes/tournament/lists/UITournament_RankItem.h"
#include "panels/UIView.h"

// The leaderboard of the season from the server. The player's own row is always visible at the bottom.
class UITournament_LeaderboardView : public UIBackableView {
public:
    RowList* scrollView = nullptr;
    UITournament_RankItem* selfRankItem = nullptr;
    Text* txtEmpty = nullptr;  // explains why there are no rows or only one
    FIELDS(scrollView, selfRankItem, txtEmpty)

    // Shows the entries, sorted by rank. nullopt means that the server did not respond.
    void SetView(std::optional<std::vector<ArenaRankModel>> entries);

protected:
    void OnWake() override;

private:
    // Updates all rows. Called again when the player signs in, because this changes which row is the player's.
    void ShowRows();
    void OnUpdateRankItem(Object* row);

    std::vector<ArenaRankModel> mTopModels;
};
