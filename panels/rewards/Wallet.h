#pragma once
#include "engine/screen/TouchTransparent.h"
#include "engine/world/Object.h"

// A row of currency counters. When the player gains currency, icons fly into its counter, and the row is drawn above
// all panels. If a full-screen page is open, only the counters of the gained currencies are visible. These counters
// move to the sides of the screen, so that they do not cover the page's title, clock and close button.
// Example of lines in a screen template:
//
//     top      Wallet row h=120
//       back   strip fill
//       coin   CurrencyBar Counter type=Coin
class Wallet : public Component, public TouchTransparent {
public:
    static constexpr int TopOrder = 790;

    int DefaultOrder = 0;        // draw order of the box unless the row is raised
    bool IsSwitchedOff = false;  // whether to show counters only while the player gains currency
    Object* back = nullptr;
    FIELDS(back)

    bool IsTouchTransparent() const override { return ignoresTouches; }

protected:
    void Update() override;

private:
    void ArrangeCurrencyBarsInRow();
    void ShowOnlyGrowingCurrencies(float verticalOffset);

    bool ignoresTouches = false;  // true while the raised row covers a panel, which then receives the touches
};
