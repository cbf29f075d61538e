#pragma once
#include "engine/base/Geometry.h"

// Keeps a TapSequence for each position where the player taps repeatedly.
namespace TapHistory {
// Maximum distance in pixels between two taps that count as taps on the same position.
constexpr float MaxTapDistance = 75;

struct FinishedTap {
    Point Position;
    double StartTime = 0;  // real time when the finger touched the screen
    bool HasClickedButton = false;
    bool HasTriggeredPurchase = false;  // whether the clicked button had a price
};
void AddTap(const FinishedTap& tap);
// Whether a tap at this position is a deliberate click on a button that the player noticed at the time
// `timePlayerNoticedButton`.
bool IsDeliberateTap(Point position, double timePlayerNoticedButton, bool wouldSpendCurrency);
// Whether the player is tapping repeatedly in or near this area. Used to avoid opening a dialog under the finger.
bool IsPlayerTappingNear(const Rect& area);
}  // namespace TapHistory
