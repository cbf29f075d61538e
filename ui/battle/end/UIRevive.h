#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

// Offers to revive the hero if the player watches an ad. The player has limited time to decide.
class UIRevive : public UIBackableView {
public:
    Object* question = nullptr;
    Text* textCountDown = nullptr;
    Image* progress = nullptr;
    Object* btnSkip = nullptr;  // appears with a delay, so that the player does not tap it by accident
    float timeCountDown = 9;    // start value of the countdown
    FIELDS_AFTER(UIBackableView, question, textCountDown, progress, btnSkip, timeCountDown)
    ACTIONS(OnClickSkip, OnClickWatchAds)

    // Opens the panel and waits until the player has decided or the time is over.
    Routine OfferRevival();
    // Whether the player has watched the ad to revive the hero.
    bool HasAcceptedRevival() const { return accepted; }

    void Show() override;
    void Hide() override;
    void OnClickSkip();
    void OnClickWatchAds();
    bool AndroidBackClick() override;
    bool IsBackActionIrreversible() const override { return true; }

private:
    bool IsAdRunning() const { return bool(adPause); }
    Routine ShowQuestionAndSkipButton();
    Routine RunCountdown();
    void ShowRemainingTime(float remainingTime);
    void OnAdClosed(bool isRewardEarned);

    bool accepted = false;
    std::optional<int> shownSeconds;  // displayed value of the countdown
    RoutineHandle asking, counting;
    ScopedHold adPause;  // pauses the countdown during an ad
};
