#pragma once
#include "engine/base/Hold.h"
#include "engine/screen/SeenOnly.h"
#include "engine/world/Object.h"

// A strip with counters. All of it rises above any panel while something flies into one of them, and is seen then even
// where it is put away.
//
//     top      Wallet strip row h=120
//       coin   CurrencyBar Counter type=Coin
class Wallet : public Component, public SeenOnly {
public:
    static constexpr int AboveAll = 790;

    int Order = 0;           // of its box at other times
    bool IsPutAway = false;  // the page that is open has no use for it

    // Until the answer ends.
    Hold Raise() { return raised.Take(); }

    bool IsSeenOnly() const override { return isCovered; }

protected:
    void OnWake() override;
    void Update() override;

private:
    Reasons raised;
    bool isCovered = false;  // by what it has risen above: its buttons belong to what lies below
    float height = 0;
};
