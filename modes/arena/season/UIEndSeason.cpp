// The panel at the end of an arena season. It grants the reward for the player's rank as soon as it opens, and offers
// to multiply the reward.
#include "content/arena/Arena.h"
#include "content/progression/Equipment.h"
#include "engine/base/Format.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "modes/shared/MultiplyRewards.h"
#include "panels/UIView.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Tuning.h"
#include "save/player/User.h"

namespace {
constexpr const char* RewardSource = "End Season";

// Returns the season reward for a rank. The reward table gives only the rarity of equipment, so this function selects
// the item at random.
std::vector<LootData> RollSeasonRewards(int rank) {
    std::vector<LootData> rewards = Base::GetSeasonReward(rank);
    for (LootData& reward : rewards)
        if (auto* equipment = std::get_if<EquipmentData>(&reward.Data))
            equipment->Id = MathExtension::Random(Base::Equipment, GetPurchaseRandomStream()).Id;
    return rewards;
}

// The end of a season. Opening the panel grants the season reward for the player's rank, so that the player cannot lose
// it by closing the game. The player can multiply the reward by watching an ad.
class UIEndSeason : public UIBackableView {
public:
    Object* lootContent = nullptr;
    Text *txtCrown = nullptr, *txtXvalue = nullptr;
    FIELDS_AFTER(UIBackableView, lootContent, txtCrown, txtXvalue)
    ACTIONS(OnClaimX3)

    void Hide() override {
        if (!IsActive()) return;
        On::RewardEndGamePvP.Post();
        UIBackableView::Hide();
    }

    void Show() override {
        if (IsActive()) return;
        rewards = RollSeasonRewards(Save::User.rank);
        if (rewards.empty()) return;  // low ranks get no reward, so there is nothing to show
        const uint64_t previousMedals = Save::User.Currency[CurrencyType::Medal];
        Utils::Loot(rewards, RewardSource);
        txtCrown->SetText(std::to_string(previousMedals));
        txtXvalue->SetText(Format("x{0}", Tuning().XValueEndSeason));
        UIBackableView::Show();
        UIRewardItem::ReplaceIcons(rewards, *lootContent);
        for (auto* icon : lootContent->FindComponentsInChildren<UIRewardItem>()) icon->ShowLight(true);
    }

    // Called by the button that multiplies the reward. The factor is a tuning value and not always 3.
    void OnClaimX3() {
        if (!IsActive()) return;
        auto onAdWatched = [panel = Ref<UIEndSeason>(this), rewards = rewards] {
            MultiplyGrantedRewards(Tuning().XValueEndSeason, rewards, RewardSource);
            if (panel) panel->Hide();
        };
        Rewards::ShowRewardedAd(onAdWatched, "R_EndSeason");
    }

private:
    std::vector<LootData> rewards;
};
COMPONENT(UIEndSeason, UIBackableView);
}  // namespace
