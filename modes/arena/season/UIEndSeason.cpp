// The panel that ends an arena season. The player receives the reward for their rank when the panel opens, so that
// closing the game cannot lose it. Then the player can multiply the reward by watching an ad.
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

// Grants the reward for the player's rank, and returns it. Returns an empty list for low ranks, which get no reward.
std::vector<LootData> GrantSeasonRewards() {
    const std::vector<LootData> rewards = RollSeasonRewards(Save::User.rank);
    if (!rewards.empty()) Utils::Loot(rewards, RewardSource);
    return rewards;
}

class UIEndSeason : public UIBackableView {
public:
    Object* lootContent = nullptr;
    Text *txtCrown = nullptr, *txtXvalue = nullptr;
    FIELDS_AFTER(UIBackableView, lootContent, txtCrown, txtXvalue)
    ACTIONS(OnClaimX3)

    void Show() override {
        if (IsActive()) return;
        const uint64_t medalsOfSeason = Save::User.Currency[CurrencyType::Medal];  // the reward can add more medals
        rewards = GrantSeasonRewards();
        if (!rewards.empty()) ShowSeasonResult(medalsOfSeason);
    }

    void Hide() override {
        if (!IsActive()) return;
        On::RewardEndGamePvP.Post();
        UIBackableView::Hide();
    }

    // Multiplies the rewards for an ad. The factor is the tuning value `XValueEndSeason`, and not always 3.
    void OnClaimX3() {
        if (!IsActive()) return;
        auto onAdWatched = [panel = Ref<UIEndSeason>(this), rewards = rewards] {
            MultiplyGrantedRewards(Tuning().XValueEndSeason, rewards, RewardSource);
            if (panel) panel->Hide();
        };
        Rewards::ShowRewardedAd(onAdWatched, "R_EndSeason");
    }

private:
    void ShowSeasonResult(uint64_t medals) {
        txtCrown->SetText(std::to_string(medals));
        txtXvalue->SetText(Format("x{0}", Tuning().XValueEndSeason));
        UIBackableView::Show();
        UIRewardItem::ReplaceIcons(rewards, *lootContent);
        for (auto* icon : lootContent->FindComponentsInChildren<UIRewardItem>()) icon->ShowLight(true);
    }

    std::vector<LootData> rewards;  // already granted
};
COMPONENT(UIEndSeason, UIBackableView);
}  // namespace
