#include "content/arena/Arena.h"
#include "engine/base/Format.h"
#include "engine/screen/FillRows.h"
#include "modes/arena/season/RewardSeson.h"
#include "panels/UIView.h"
#include "save/player/User.h"

namespace {
// Returns the label for the range of ranks that starts with `firstRank`, such as "2", "4-10" or "1000+".
std::string GetRankLabel(int firstRank) {
    constexpr int firstSharedRank = 4;
    if (firstRank < firstSharedRank) return std::to_string(firstRank);
    for (const RewardSesonEntity& nextRange : Base::RewardSeson)
        if (nextRange.Top > firstRank) return Format("{0}-{1}", firstRank, nextRange.Top - 1);
    return Format("{0}+", firstRank - 1);
}

// Lists the season rewards for all ranks on the leaderboard, followed by the player's own reward. Does not grant them.
class UIRewardSeson : public UIBackableView {
public:
    Object* contentScroll = nullptr;
    const Template* rewardSesonPrb = nullptr;
    RewardSeson* myRewardSeason = nullptr;
    FIELDS_AFTER(UIBackableView, contentScroll, rewardSesonPrb, myRewardSeason)

    void Show() override {
        if (IsActive()) return;
        UIBackableView::Show();
        FillRows(*contentScroll, *rewardSesonPrb, Base::RewardSeson,
                 [](RewardSeson& view, const RewardSesonEntity& row) { view.Set(row.Top, GetRankLabel(row.Top)); });
        const int playerRank = Save::User.rank;
        myRewardSeason->Set(playerRank, std::to_string(playerRank));
    }
};
COMPONENT(UIRewardSeson, UIBackableView);
}  // namespace
