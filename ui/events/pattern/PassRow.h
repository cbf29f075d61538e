#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/RowList.h"
#include "engine/screen/Text.h"
#include "ui/events/spec/RewardTrack.h"

// Whoever lists the steps of a pass.
class PassHolder {
public:
    virtual ~PassHolder() = default;
    virtual const RewardTrack& GetTrack() const = 0;
};

// A step of a pass: its free reward, its number on the line that runs through all steps, and its premium rewards.
class PassRow : public Component, public ListRow {
public:
    Object *freeContent = nullptr, *premiumContent = nullptr;
    Text* txtLevel = nullptr;
    Image *imgLevel = nullptr, *pgTop = nullptr, *pgBot = nullptr;  // the line above and below the number
    Object *objBot = nullptr, *objClaimFree = nullptr, *objClaimPremium = nullptr;
    Object *objOpen = nullptr, *objClosed = nullptr;  // the premium mark, and what it is until that side is bought
    Object *objBlackFree = nullptr, *objBlackPremium = nullptr;
    FIELDS(freeContent, premiumContent, txtLevel, imgLevel, pgTop, pgBot, objBot, objClaimFree, objClaimPremium,
           objOpen, objClosed, objBlackFree, objBlackPremium)
    ACTIONS(OnClick)

    void onUpdateItem(int step) override;
    void OnClick(bool isFree) { GetTrack().Claim(index, isFree); }

private:
    const RewardTrack& GetTrack() const { return Owner().FindInParents<PassHolder>()->GetTrack(); }
    void ShowSide(bool isFree, bool isReached);

    int index = -1;
};
