#pragma once
#include "engine/screen/Text.h"
#include "panels/UIView.h"
#include "panels/rewards/RewardList.h"

struct RunResult;

// The zone is won. What the run has brought belongs to the player before he sees it; an ad or diamonds bring it again.
class UIWin : public UIBackableView {
public:
    Text* txtZone = nullptr;
    Object* farewell = nullptr;  // after the last zone of all
    RewardList* lootContent = nullptr;
    Text *txtXvalueAds = nullptr, *txtXvalueDiamond = nullptr;  // how many times as much
    Text* txtClaimDiamond = nullptr;                            // the price
    Object* wallet = nullptr;                                   // what the player owns, growing as it comes in
    FIELDS_AFTER(UIBackableView, txtZone, farewell, lootContent, txtXvalueAds, txtXvalueDiamond, txtClaimDiamond,
                 wallet)
    ACTIONS(OnClaimAds, OnClaimDiamond)

    // Back to the menu.
    void Hide() override;
    void OnClaimAds();
    void OnClaimDiamond();
    bool IsIrreversible() const override { return true; }  // the offers to have more

protected:
    void OnWake() override;

private:
    void OnShowWinGame(const RunResult& end);
    Routine RevealRewards();
    Routine MultiplyRewardsAndLeave(int factor);

    std::vector<LootData> rewards;
    bool isBusy = false;  // with an ad, or with what it brought
};
