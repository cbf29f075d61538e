#include "modes/tournament/views/UIRankViewItem.h"
#include "modes/tournament/views/UITournament_RewardView.h"
#include "panels/UIView.h"
#include "save/events/Tournament.h"

namespace {
// Shows that the player has reached a new best rank of the season, and grants the reward. There is only one reward,
// even if the player gained several stars.
class UITournament_NewRank : public UIBackableView {
public:
    UIRankViewItem* rankViewItem = nullptr;
    Text* txtRankName = nullptr;
    UITournament_RewardView* rewardView = nullptr;
    FIELDS(rankViewItem, txtRankName, rewardView)

    void Show() override {
        const RankStarPair newRank = Save::Tournament.GetRankAndStar();
        UIBackableView::Show();
        txtRankName->SetText(GetRankName(newRank));
        rankViewItem->SetInfo(newRank);
        rewardView->SetReward(Base::GetRankReward(newRank).RewardRankUp);
        MarkPromotionAsAnnounced();
    }

private:
    static void MarkPromotionAsAnnounced() {
        Save::Tournament.NewRankAmount = 0;
        Save::Tournament.NewStarAmount = 0;
        Save::MarkRecordsChanged();
    }
};
COMPONENT(UITournament_NewRank, UIBackableView);
}  // namespace
