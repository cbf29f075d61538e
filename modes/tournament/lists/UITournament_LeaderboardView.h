#pragma once
#include "engine/screen/RowList.h"
#include "modes/tournament/lists/UITournament_RankItem.h"
#include "panels/UIView.h"

// The best of the season as the server has them, with the player's own row pinned below.
class UITournament_LeaderboardView : public UIBackableView {
public:
    RowList* scrollView = nullptr;
    UITournament_RankItem* selfRankItem = nullptr;
    Text* txtEmpty = nullptr;  // why there are no rows, or only one
    FIELDS(scrollView, selfRankItem, txtEmpty)

    // Shows these entries by their places; nothing stands for a server that has failed.
    void SetView(std::optional<std::vector<ArenaRankModel>> entries);

protected:
    void OnWake() override;

private:
    // Which of them is the player's own may change while he looks.
    void ShowRows();
    void OnUpdateRankItem(Object* row);

    std::vector<ArenaRankModel> mTopModels;
};
