#pragma once
#include "engine/screen/ProgressBar.h"
#include "ui/events/pattern/PassRow.h"

// Displays a pass: the player's progress, the button that unlocks the premium rewards, and all steps.
class PassLadder : public Component, public PassHolder {
public:
    RowList* dsc = nullptr;
    ProgressBar* pgb = nullptr;
    Text *txtProgress = nullptr, *txtPrevLevel = nullptr, *txtNextLevel = nullptr, *txtCaption = nullptr;
    Text *txtPrice = nullptr, *txtByAd = nullptr;
    Object *objActive = nullptr, *objActived = nullptr, *objByAd = nullptr;
    Image* imgByAd = nullptr;  // icon of an ad or a free ticket
    Image* pgTitle = nullptr;  // line from the start to the first step
    Object *objBlackTitleFree = nullptr, *objBlackTitlePremium = nullptr;
    FIELDS(dsc, pgb, txtProgress, txtPrevLevel, txtNextLevel, txtCaption, txtPrice, objActive, objActived, objByAd,
           txtByAd, imgByAd, pgTitle, objBlackTitleFree, objBlackTitlePremium)
    ACTIONS(Active, Actived)

    // Opens the purchase of the premium rewards.
    virtual void Active() {}
    // Tells the player that the premium rewards are already unlocked.
    void Actived();
    // Shows a pass and saves its current progress. `track` must remain valid while the component is visible.
    void ShowPass(const RewardTrack& track);
    const RewardTrack& GetTrack() const override { return *shownTrack; }

protected:
    void OnEnable() override { RunWhileActive(ScrollToLastClaimed(), Segment::Real); }

private:
    void ShowProgress();
    void ShowPremiumButtons();
    // Scrolls to the last step whose rewards have been claimed.
    Routine ScrollToLastClaimed();

    const RewardTrack* shownTrack = nullptr;
    bool wasBought = false;
};
