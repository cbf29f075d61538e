#pragma once
#include "engine/base/Geometry.h"

// Keeps a TapSequence for each position where the player taps repeatedly.
namespace TapHistory {
// Maximum distance in pixels between two taps that count as taps on the same position.
constexpr float MaxTapDistance = 75;

// Adds a finished tap, which started at the real time `touchTime`. `hasPressed` is true if the tap has clicked a
// button, and `hasPaid` if this click had a price.
void AddTap(Point position, double touchTime, bool hasPressed, bool hasPaid);
// Whether a tap at this position is a deliberate click on a button that has been visible since `visibleSince`.
bool IsDeliberateTap(Point position, double visibleSince, bool isPaid);
// Whether the player is tapping in or near this area. A new dialog can then open somewhere else.
bool IsTappingNear(const Rect& area);
}  // namespace TapHistory
