#pragma once
#include "engine/screen/Text.h"
#include "panels/UIView.h"
#include "panels/rewards/RewardList.h"

struct RunResult;

// Shown when the player has completed a zone. The player already owns the rewards, and can multiply them by watching an
// ad or paying diamonds.
class UIWin : public UIBackableView {
public:
    Text* txtZone = nullptr;
    Object* farewell = nullptr;  // shown after the first victory in the last zone of the game
    RewardList* lootContent = nullptr;
    Box* winner = nullptr;                                      // the cheering hero
    Text *txtXvalueAds = nullptr, *txtXvalueDiamond = nullptr;  // texts of the buttons, with the reward multipliers
    Text* txtClaimDiamond = nullptr;                            // price in diamonds
    Object* wallet = nullptr;                                   // currency counters that receive the rewards
    FIELDS_AFTER(UIBackableView, txtZone, farewell, lootContent, txtXvalueAds, txtXvalueDiamond, txtClaimDiamond,
                 wallet, winner)
    ACTIONS(OnClaimAds, OnClaimDiamond)

    // Closes the panel and returns to the menu.
    void Hide() override;
    void OnClaimAds();
    void OnClaimDiamond();
    bool IsBackActionIrreversible() const override { return true; }  // closing the panel declines the offers

protected:
    void OnWake() override;

private:
    void OnZoneCompleted(const RunResult& result);
    Routine RevealRewards();
    Routine ShowMultipliedRewardsAndLeave(int rewardMultiplier);
    void ShowFarewell();
    void EnlargeHeroIfSpaceIsLeft();
    void ShowOffers();
    void OnAdFailed();
    bool IsAnyCounterAnimated() const;

    std::vector<LootData> rewards;
    bool isBusy = false;  // whether an ad is running or the multiplied rewards are being shown
};
