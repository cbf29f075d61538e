#pragma once
#include "content/Loot.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

// Shows the rewards of a battle, which have already been granted. The player can multiply them once by watching an ad.
class UIBattleReward : public UIBackableView {
public:
    Object* contentReward = nullptr;
    Object *btnAds = nullptr, *btnNoThank = nullptr;
    Text* txtXvalueAds = nullptr;
    std::string Source;                            // origin of the rewards, see Utils::Loot()
    std::string Placement = "R_RewardEndGamePvp";  // name of the ad placement, for analytics
    FIELDS_AFTER(UIBackableView, contentReward, btnAds, btnNoThank, txtXvalueAds, Source, Placement)
    ACTIONS(OnClaimAds, OnClickNoThank)

    void OnClaimAds();
    void OnClickNoThank();
    bool AndroidBackClick() override;
    bool IsBackActionIrreversible() const override { return true; }  // closing the panel forfeits the reward of the ad

protected:
    // Opens the panel. Watching an ad multiplies the rewards by `rewardMultiplierForAd`.
    void ShowRewards(std::vector<LootData> rewards, int rewardMultiplierForAd);
    // Returns a text such as "Claim X2".
    static std::string GetClaimButtonText(int rewardMultiplier);
    // Whether the player can use the buttons. Returns false during an ad and after the player has left.
    bool AcceptsInput() const { return IsActive() && !isBusy; }
    // Multiplies the rewards by `factor` and returns to the menu.
    void MultiplyRewardsAndLeave(int factor);

private:
    Routine ShowExitButton();
    void OnAdClosed(bool isRewardEarned);

    std::vector<LootData> lootRewards;
    int adMultiplier = 1;
    bool isBusy = false;  // true during an ad and after the player has left
};
