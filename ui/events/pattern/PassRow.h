#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/RowList.h"
#include "engine/screen/Text.h"
#include "ui/events/spec/RewardTrack.h"

// Interface for components that list the steps of a pass.
class PassHolder {
public:
    virtual ~PassHolder() = default;
    virtual const RewardTrack& GetTrack() const = 0;
};

// A row for one step of a pass: the free reward, the number of the step, and the premium rewards. A line connects the
// numbers of all steps.
class PassRow : public Component, public ListRow {
public:
    Object *freeContent = nullptr, *premiumContent = nullptr;
    Text* txtLevel = nullptr;
    // `pgTop` and `pgBot` are the parts of the line above and below the step's number.
    Image *imgLevel = nullptr, *pgTop = nullptr, *pgBot = nullptr;
    Object *objBot = nullptr, *objClaimFree = nullptr, *objClaimPremium = nullptr;
    // Contents of `objClaimPremium`: "Claim", or a lock if the player has to buy the premium rewards first.
    Object *objOpen = nullptr, *objClosed = nullptr;
    Object *objBlackFree = nullptr, *objBlackPremium = nullptr;
    FIELDS(freeContent, premiumContent, txtLevel, imgLevel, pgTop, pgBot, objBot, objClaimFree, objClaimPremium,
           objOpen, objClosed, objBlackFree, objBlackPremium)
    ACTIONS(OnClick)

    // Shows a step of the pass.
    void onUpdateItem(int newStep) override;
    void OnClick(bool isFreeReward) {
        GetTrack().ClaimRewards(step, isFreeReward ? PassTier::Free : PassTier::Premium);
    }

private:
    const RewardTrack& GetTrack() const { return Owner().FindComponentInParents<PassHolder>()->GetTrack(); }
    void ShowProgressLine(bool isReached);
    void UpdatePremiumLockIcon();
    void ShowRewards(PassTier freeOrPremium, bool isStepReached);

    int step = -1;
};
