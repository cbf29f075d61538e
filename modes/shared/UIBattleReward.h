#pragma once
#include "content/Loot.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

// What a battle has brought the player, which he has already. For an ad he gets it again, once. Every way out leads to
// the menu.
class UIBattleReward : public UIBackableView {
public:
    Object* contentReward = nullptr;
    Object *btnAds = nullptr, *btnNoThank = nullptr;
    Text* txtXvalueAds = nullptr;
    std::string Source;                            // of what he gains here
    std::string Placement = "R_RewardEndGamePvp";  // of the ad
    FIELDS_AFTER(UIBackableView, contentReward, btnAds, btnNoThank, txtXvalueAds, Source, Placement)
    ACTIONS(OnClaimAds, OnClickNoThank)

    void OnClaimAds();
    void OnClickNoThank();
    bool AndroidBackClick() override;
    bool IsIrreversible() const override { return true; }  // the offer to have more

protected:
    // Opens it. With the ad he has the rewards so many times in all.
    void ShowRewards(std::vector<LootData> rewards, int adFactor);
    // "Claim X2"
    static std::string GetClaimText(int factor);
    // False while an ad runs, and once he is on his way out.
    bool IsOpen() const { return IsActive() && !busy; }
    // He has the rewards so many times in all, and leaves.
    void MultiplyAndLeave(int factor);

private:
    Routine ShowExitButton();

    std::vector<LootData> lootRewards;
    int xValueAds = 1;
    bool busy = false;
};
