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
    // `pgTop` and `pgBot` are the line above and below the number.
    Image *imgLevel = nullptr, *pgTop = nullptr, *pgBot = nullptr;
    Object *objBot = nullptr, *objClaimFree = nullptr, *objClaimPremium = nullptr;
    Object *objOpen = nullptr, *objClosed = nullptr;  // premium icon, unlocked and locked
    Object *objBlackFree = nullptr, *objBlackPremium = nullptr;
    FIELDS(freeContent, premiumContent, txtLevel, imgLevel, pgTop, pgBot, objBot, objClaimFree, objClaimPremium,
           objOpen, objClosed, objBlackFree, objBlackPremium)
    ACTIONS(OnClick)

    void onUpdateItem(int step) override;
    void OnClick(bool isFree) { GetTrack().ClaimRewards(index, isFree); }

private:
    const RewardTrack& GetTrack() const { return Owner().FindComponentInParents<PassHolder>()->GetTrack(); }
    void ShowProgressLine(bool isReached);
    void ShowRewards(bool isFree, bool isReached);

    int index = -1;
};
