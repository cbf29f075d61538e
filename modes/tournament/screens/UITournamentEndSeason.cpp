#include "modes/tournament/views/UIRankViewItem.h"
#include "modes/tournament/views/UITournament_RewardView.h"
#include "panels/UIView.h"
#include "save/events/Tournament.h"
#include "services/account/RankedSeason.h"

namespace {
// Shows the end of a season. Grants the reward for the player's rank, and resets the rank for the new season. Both
// changes are saved together, so that the reward cannot be granted twice.
class UITournamentEndSeason : public UIBackableView {
public:
    UIRankViewItem *lastSeason = nullptr, *nextSeason = nullptr;
    Text* txtLastRank = nullptr;
    UITournament_RewardView* rewardView = nullptr;
    FIELDS(lastSeason, nextSeason, txtLastRank, rewardView)

    void Show() override {
        const RankStarPair lastRank = Save::Tournament.GetRankAndStar();
        UIBackableView::Show();
        ShowRankReset(lastRank);
        GrantSeasonReward(lastRank);
        StartNewSeason();
    }

private:
    void ShowRankReset(RankStarPair lastRank) {
        constexpr RankStarPair noRank{.Rank = 0, .Star = 0};
        lastSeason->SetInfo(lastRank);
        txtLastRank->SetText(GetRankName(lastRank));
        nextSeason->SetInfo(noRank);
    }

    void GrantSeasonReward(RankStarPair lastRank) {
        const TournamentRewardEntity& rewards = Base::GetRankReward(lastRank);
        rewardView->SetReward(rewards.RewardSeason);
    }

    static void StartNewSeason() {
        Save::Tournament.Clear();
        RankedSeason::JoinCurrentSeason();
        Save::MarkRecordsChanged();
    }
};
COMPONENT(UITournamentEndSeason, UIBackableView);
}  // namespace
