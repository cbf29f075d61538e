#pragma once
#include "engine/world/Template.h"
#include "panels/UIView.h"

// The final ranking of a free-for-all battle. A tap or the back key closes the ranking.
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
