#pragma once
#include "engine/screen/TouchTransparent.h"
#include "engine/world/Object.h"

// A strip with counters. All of it rises above dialogs while something flies into one of them. Over a page, whose
// title, clock and close button stay in sight, and where it is put away, only those are seen into which something
// flies.
//
//     top      Wallet row h=120
//       back   strip fill
//       coin   CurrencyBar Counter type=Coin
class Wallet : public Component, public TouchTransparent {
public:
    static constexpr int TopOrder = 790;

    int DefaultOrder = 0;         // of its box at other times
    bool IsHiddenByPage = false;  // the page that is open has no use for it
    Object* back = nullptr;
    FIELDS(back)

    bool IsTouchTransparent() const override { return isCovered; }

protected:
    void Update() override;

private:
    void ArrangeInRow();
    void ArrangeAtSides(float y);

    bool isCovered = false;  // by what it has risen above: its buttons belong to what lies below
};
