#pragma once
#include "engine/screen/TouchTransparent.h"
#include "engine/world/Object.h"

// A row of currency counters. While icons fly into a counter, the row is drawn above dialogs. If a page is open or has
// hidden the row, only the counters that receive icons are visible. They move to the sides, so that they do not cover
// the page's title, clock and close button. Example of a screen template:
//
//     top      Wallet row h=120
//       back   strip fill
//       coin   CurrencyBar Counter type=Coin
class Wallet : public Component, public TouchTransparent {
public:
    static constexpr int TopOrder = 790;

    int DefaultOrder = 0;         // draw order of the box unless the row is raised
    bool IsHiddenByPage = false;  // whether the open page hides the counters, because it does not need them
    Object* back = nullptr;
    FIELDS(back)

    bool IsTouchTransparent() const override { return isCovered; }

protected:
    void Update() override;

private:
    void ShowAtDefaultOrder();
    void RaiseAbovePanels();
    void ArrangeCountersInRow();
    void ShowReceivingCountersAtSides(float verticalOffset);

    bool isCovered = false;  // whether the row is drawn above a panel, which then receives the touches
};
