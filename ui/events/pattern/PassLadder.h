#pragma once
#include "engine/screen/ProgressBar.h"
#include "ui/events/pattern/PassRow.h"

// Displays a pass: the player's progress, the button that unlocks the premium rewards, and all steps.
class PassLadder : public Component, public PassHolder {
public:
    RowList* dsc = nullptr;      // the steps
    ProgressBar* pgb = nullptr;  // progress to the next step
    Text *txtProgress = nullptr, *txtPrevLevel = nullptr, *txtNextLevel = nullptr, *txtCaption = nullptr;
    Text *txtPrice = nullptr, *txtByAd = nullptr;
    Object *objActive = nullptr, *objActived = nullptr;  // button that buys the premium rewards, and its replacement
    Object* objByAd = nullptr;                           // hint that each premium reward requires an ad or a ticket
    Image* imgByAd = nullptr;                            // icon of an ad or a free ticket
    Image* pgTitle = nullptr;                            // line from the start to the first step
    Object *objBlackTitleFree = nullptr, *objBlackTitlePremium = nullptr;
    FIELDS(dsc, pgb, txtProgress, txtPrevLevel, txtNextLevel, txtCaption, txtPrice, objActive, objActived, objByAd,
           txtByAd, imgByAd, pgTitle, objBlackTitleFree, objBlackTitlePremium)
    ACTIONS(Active, Actived)

    // Called when the player taps the button that sells the premium rewards. Derived classes start the purchase.
    virtual void OpenPremiumSale() {}
    void Active() { OpenPremiumSale(); }
    // Called when the player taps the button that replaces the one above after the purchase.
    void ShowSoldOutToast();
    void Actived() { ShowSoldOutToast(); }
    // Shows a pass. `track` must remain valid while the component is visible.
    void ShowPass(const RewardTrack& track);
    const RewardTrack& GetTrack() const override { return *shownTrack; }

protected:
    void OnEnable() override { RunWhileActive(ScrollToNextClaim(), Segment::Real); }

private:
    RowList& StepList() const { return *dsc; }
    ProgressBar& ProgressToNextStep() const { return *pgb; }
    Image& LineToFirstStep() const { return *pgTitle; }
    Object& BuyButton() const { return *objActive; }
    Object& AlreadyBoughtButton() const { return *objActived; }
    Text& ProgressText() const { return *txtProgress; }
    Text& Caption() const { return *txtCaption; }
    Text& PremiumPrice() const { return *txtPrice; }
    Text& PreviousStepNumber() const { return *txtPrevLevel; }
    Text& NextStepNumber() const { return *txtNextLevel; }
    Object& AdHint() const { return *objByAd; }
    Image& AdHintIcon() const { return *imgByAd; }
    Text& AdHintText() const { return *txtByAd; }
    Object& ShadeOfFreeTitle() const { return *objBlackTitleFree; }
    Object& ShadeOfPremiumTitle() const { return *objBlackTitlePremium; }

    // Whether the player has bought the premium rewards since the previous call of ShowPass().
    bool HasPremiumChanged(const RewardTrack& track) const;
    void ShowProgress();
    void ShowProgressLineToFirstStep(const RewardTrack::PassProgress& passProgress);
    void ShowPremiumButtons();
    void ShowAdHint();
    void DarkenTitles();
    // Scrolls to the last claimed step. The next step, whose rewards can be claimed, is then visible below it.
    Routine ScrollToNextClaim();

    const RewardTrack* shownTrack = nullptr;
    bool showsPremiumAsBought = false;
};
