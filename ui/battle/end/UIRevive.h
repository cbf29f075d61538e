#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

// The hero has fallen: an ad brings him back once, if the player decides in time.
class UIRevive : public UIBackableView {
public:
    Object* question = nullptr;
    Text* textCountDown = nullptr;
    Image* progress = nullptr;
    Object* btnSkip = nullptr;  // not there at once, so that a busy finger decides nothing
    float timeCountDown = 9;    // seconds
    FIELDS_AFTER(UIBackableView, question, textCountDown, progress, btnSkip, timeCountDown)
    ACTIONS(OnClickSkip, OnClickWatchAds)

    // Until he has answered, or the time for it is over.
    Routine OfferRevival();
    // He has watched the ad.
    bool HasAccepted() const { return accepted; }

    void Show() override;
    void Hide() override;
    void OnClickSkip();
    void OnClickWatchAds();
    bool AndroidBackClick() override;
    bool IsIrreversible() const override { return true; }

private:
    Routine WaitForAnswer();
    Routine CountDown();

    bool accepted = false;
    RoutineHandle asking, counting;
    Hold adPause;  // an ad; the countdown waits for it
};
