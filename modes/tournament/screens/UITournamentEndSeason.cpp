#include "modes/tournament/views/UIRankViewItem.h"
#include "modes/tournament/views/UITournament_RewardView.h"
#include "panels/UIView.h"
#include "save/events/Tournament.h"
#include "services/account/RankedSeason.h"

namespace {
// Shows the end of a season. Grants the reward for the player's rank and resets the rank for the new season in a single
// write.
class UITournamentEndSeason : public UIBackableView {
public:
    UIRankViewItem *lastSeason = nullptr, *nextSeason = nullptr;
    Text* txtLastRank = nullptr;
    UITournament_RewardView* rewardView = nullptr;
    FIELDS(lastSeason, nextSeason, txtLastRank, rewardView)

    void Show() override {
        const RankStarPair lastRank = Save::Tournament.GetRankAndStar();
        const RankStarPair noRank;
        UIBackableView::Show();
        lastSeason->SetInfo(lastRank);
        txtLastRank->SetText(GetRankName(lastRank));
        nextSeason->SetInfo(noRank);

        rewardView->SetReward(Base::GetRankReward(lastRank).RewardSeason);
        Save::Tournament.Clear();
        Save::MarkRecordsChanged();
        RankedSeason::JoinCurrentSeason();
    }
};
COMPONENT(UITournamentEndSeason, UIBackableView);
}  // namespace
