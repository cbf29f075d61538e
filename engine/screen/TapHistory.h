#pragma once
#include "engine/base/Geometry.h"

// Keeps a TapSequence for each position where the player taps repeatedly.
namespace TapHistory {
// Maximum distance in pixels between two taps that count as taps on the same position.
constexpr float MaxTapDistance = 75;

// Adds a finished tap, which started at the real time `touchTime`. `hasClickedButton` is true if the tap has clicked a
// button, and `hasMadePurchase` if this click had a price.
void AddTap(Point position, double touchTime, bool hasClickedButton, bool hasMadePurchase);
// Whether a tap at this position is a deliberate click on a button that has been visible since `buttonVisibleSince`.
bool IsDeliberateTap(Point position, double buttonVisibleSince, bool buttonHasPrice);
// Whether the player is tapping in or near this area. A new dialog can then open somewhere else.
bool IsPlayerTappingNear(const Rect& area);
}  // namespace TapHistory
