#pragma once
#include "content/store/Daily.h"
#include "engine/screen/Text.h"

// A row with a daily gift and the button that shows an ad for it.
class UIDailyGiftItem : public Component {
public:
    Text *stText = nullptr, *tmpLimit = nullptr;
    Object *rewardContent = nullptr, *claimOn = nullptr, *claimOff = nullptr;
    FIELDS(stText, tmpLimit, rewardContent, claimOn, claimOff)
    ACTIONS(OnClaim)

    void Set(const DailyGiftEntity& gift);
    void OnClaim();

private:
    Text& GiftName() const { return *stText; }
    Text& RemainingClaims() const { return *tmpLimit; }
    Object& ClaimButton() const { return *claimOn; }
    Object& NoClaimsLeftLabel() const { return *claimOff; }  // replaces the button

    // Whether the player has claimed the previous gift today.
    bool IsUnlocked() const;
    void ShowAdForGift();

    int id = 0;
};
