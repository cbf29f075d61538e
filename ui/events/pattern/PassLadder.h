#pragma once
#include "engine/screen/ProgressBar.h"
#include "ui/events/pattern/PassRow.h"

// A pass on the screen: how far the player is, what opens its premium side, and all its steps.
class PassLadder : public Component, public PassHolder {
public:
    RowList* dsc = nullptr;
    ProgressBar* pgb = nullptr;
    Text *txtProgress = nullptr, *txtPrevLevel = nullptr, *txtNextLevel = nullptr, *txtCaption = nullptr;
    Text *txtPrice = nullptr, *txtByAd = nullptr;
    Object *objActive = nullptr, *objActived = nullptr, *objByAd = nullptr;
    Image* imgByAd = nullptr;  // or by a ticket that goes in place of an ad
    Image* pgTitle = nullptr;  // the line on its way to the first step
    Object *objBlackTitleFree = nullptr, *objBlackTitlePremium = nullptr;
    FIELDS(dsc, pgb, txtProgress, txtPrevLevel, txtNextLevel, txtCaption, txtPrice, objActive, objActived, objByAd,
           txtByAd, imgByAd, pgTitle, objBlackTitleFree, objBlackTitlePremium)
    ACTIONS(Active, Actived)

    // Leads to the purchase of the premium side.
    virtual void Active() {}
    // Says that it is his already.
    void Actived();
    // Shows that pass as it stands, and notes that in its record. The track must last while it is seen.
    void ShowTrack(const RewardTrack& track);
    const RewardTrack& GetTrack() const override { return *shownTrack; }

protected:
    void OnEnable() override { RunWhileActive(ScrollToLastClaimed(), Segment::Real); }

private:
    // To the last step that is dealt with.
    Routine ScrollToLastClaimed();

    const RewardTrack* shownTrack = nullptr;
    bool wasBought = false;
};
