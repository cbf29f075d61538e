#pragma once
#include "content/Loot.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

// The player's place and what it has brought him, which he has already. For an ad he gets it again, once. Every way
// out leads to the menu.
class UIPlaceReward : public UIBackableView {
public:
    Image* iconRank = nullptr;
    Text *txtRank = nullptr, *txtDes = nullptr;
    Object *effRank1 = nullptr, *effRank2 = nullptr;  // for the first and the second place
    Object* contentReward = nullptr;
    Object *btnAds = nullptr, *btnNoThank = nullptr;
    Text* txtXvalueAds = nullptr;
    std::string Source;  // of what he gains here
    FIELDS_AFTER(UIBackableView, iconRank, txtRank, txtDes, effRank1, effRank2, contentReward, btnAds, btnNoThank,
                 txtXvalueAds, Source)
    ACTIONS(OnClaimAds, OnClickNoThank)

    // The place counts from 0. With the ad he has the rewards so many times in all.
    void ShowPlace(int place, std::vector<LootData> rewards, int timesForAd);
    void OnClaimAds();
    void OnClickNoThank();
    bool AndroidBackClick() override;

protected:
    // "Claim X2"
    static std::string ClaimText(int times);
    // False while an ad runs, and once he is on his way out.
    bool IsOpen() const { return IsActive && !busy; }
    // He has the rewards so many times in all, and leaves.
    void Multiply(int times);

private:
    Routine OfferWayOut();

    std::vector<LootData> lootRewards;
    int xValueAds = 1;
    bool busy = false;
};
