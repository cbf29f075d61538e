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

    void Set(RankStarPair standing) {
        badge->SetInfo(standing);
        txtRankName->SetText(GetRankName(standing));
        UIRewardItem::ReplaceIcons(Base::GetRankReward(standing).RewardSeason, *rewardContent);
    }
};
COMPONENT(UITournament_RewardItem)

// Lists the season rewards for all ranks, highest rank first, followed by the player's own reward. Does not grant them.
class UITournament_Reward : public UIBackableView {
public:
    Object* rows = nullptr;
    const Template* rewardItemPrefab = nullptr;
    UITournament_RewardItem* myRewardItem = nullptr;
    FIELDS(rows, rewardItemPrefab, myRewardItem)

    void Show() override {
        std::vector<RankStarPair> standings;
        for (auto& reward : Base::TournamentReward)
            if (reward.RankId >= 1) standings.push_back({reward.RankId, reward.StarId});
        std::ranges::reverse(standings);

        UIBackableView::Show();
        FillRows(*rows, *rewardItemPrefab, standings,
                 [](UITournament_RewardItem& row, RankStarPair standing) { row.Set(standing); });
        myRewardItem->Set(Save::Tournament.GetRankAndStar());
    }
};
COMPONENT(UITournament_Reward, UIBackableView)
}  // namespace
