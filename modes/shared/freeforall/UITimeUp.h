#pragma once
#include "engine/world/Template.h"
#include "panels/UIView.h"

// The ranking at the end of a free-for-all. A tap or the back key leads on to what the player's place has brought.
class UITimeUp : public UIBackableView {
public:
    Object* contentScroll = nullptr;
    const Template* rankTimeUpPrb = nullptr;
    FIELDS_AFTER(UIBackableView, contentScroll, rankTimeUpPrb)
    ACTIONS(TapToContinue)

    void Show() override;
    void TapToContinue();
    bool AndroidBackClick() override;

    Callback<> OnContinue;
};
