#pragma once
#include "engine/screen/Button.h"
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"
#include "ui/daily/AccumulatedRewards.h"

// The panel with the idle rewards, which accumulate over time.
class UIIdleReward : public UIBackableView {
public:
    Text *txtDes = nullptr, *txtMaxTimeIdle = nullptr;  // accumulated time and its maximum
    ProgressBar* grown = nullptr;                       // accumulated time
    Object* lootContent = nullptr;
    Object* empty = nullptr;  // hint that there are no rewards yet
    Button *openClaimPopup = nullptr, *activeQuickClaim = nullptr;
    Object *notiButtonClaim = nullptr, *notiButtonQuickClaim = nullptr;
    FIELDS_AFTER(UIBackableView, txtDes, txtMaxTimeIdle, grown, lootContent, empty, openClaimPopup, activeQuickClaim,
                 notiButtonClaim, notiButtonQuickClaim)
    ACTIONS(OpenClaimPopup, ActiveQuickClaim)

    void Show() override;
    // Opens the pop-up that offers to double the rewards. Claims them immediately if the daily limit for this is
    // reached.
    void ClaimOrOfferToDouble();
    void OpenClaimPopup() { ClaimOrOfferToDouble(); }
    // Opens the panel that grants the rewards of several hours at once.
    void OpenQuickClaim();
    void ActiveQuickClaim() { OpenQuickClaim(); }

private:
    // Clear names for the parts of the panel.
    Text& AccumulatedTime() const { return *txtDes; }
    ProgressBar& AccumulatedTimeBar() const { return *grown; }
    Text& MaxTime() const { return *txtMaxTimeIdle; }
    Button& ClaimButton() const { return *openClaimPopup; }
    Object& ClaimDot() const { return *notiButtonClaim; }
    Button& QuickClaimButton() const { return *activeQuickClaim; }
    Object& QuickClaimDot() const { return *notiButtonQuickClaim; }

    Routine RefreshEverySecond();
    void Refresh();
    void ShowAccumulatedTime();
    void UpdateButtons();

    AccumulatedRewards rewards;
};
