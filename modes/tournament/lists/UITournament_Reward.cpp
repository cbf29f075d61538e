#include "engine/screen/FillRows.h"
#include "modes/tournament/views/UIRankViewItem.h"
#include "panels/UIView.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/events/Tournament.h"

namespace {
// Shows the season reward for one rank and star.
class UITournament_RewardItem : public Component {
public:
    UIRankViewItem* badge = nullptr;
    Text* txtRankName = nullptr;
    Object* rewardContent = nullptr;
    FIELDS(badge, txtRankName, rewardContent)

    void Set(RankStarPair rank) {
        badge->SetInfo(rank);
        txtRankName->SetText(GetRankName(rank));
        UIRewardItem::ReplaceIcons(Base::GetRankReward(rank).RewardSeason, *rewardContent);
    }
};
COMPONENT(UITournament_RewardItem);

// Lists the season rewards for all ranks, highest rank first, followed by the player's own reward. Does not grant them.
class UITournament_Reward : public UIBackableView {
public:
    Object* rows = nullptr;
    const Template* rewardItemPrefab = nullptr;
    UITournament_RewardItem* myRewardItem = nullptr;
    FIELDS(rows, rewardItemPrefab, myRewardItem)

    void Show() override {
        UIBackableView::Show();
        FillRows(*rows, *rewardItemPrefab, GetAllRanksFromHighest(),
                 [](UITournament_RewardItem& row, RankStarPair rank) { row.Set(rank); });
        myRewardItem->Set(Save::Tournament.GetRankAndStar());
    }

private:
    static std::vector<RankStarPair> GetAllRanksFromHighest() {
        std::vector<RankStarPair> ranks;
        for (const TournamentRewardEntity& reward : Base::TournamentReward) {
            const bool hasRank = reward.RankId >= 1;
            if (hasRank) ranks.push_back({reward.RankId, reward.StarId});
        }
        std::ranges::reverse(ranks);
        return ranks;
    }
};
COMPONENT(UITournament_Reward, UIBackableView);
}  // namespace
