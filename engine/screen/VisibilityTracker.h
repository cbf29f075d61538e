#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Hold.h"

class Box;
class Object;

// Records what was visible during the last moments. If something has just appeared under a finger, the player did not
// mean to touch it.
namespace VisibilityTracker {
// Pixels that a component can move without counting as new.
constexpr float MoveTolerance = 40;

// Records the visible components. Call it at the end of each step.
void Update();
// Pauses the recording until the hold is released. Scripts use this to simulate hours without touches faster.
Hold PauseTracking();
// Whether the player has had time to see this box at its current position. A box with a new text or scale is still the
// same, but a box that has just been enabled is new.
bool WasSeenLongEnough(Box& box, Point position);
// Returns the real time at which the player has noticed this irreversible button, even if it has moved since.
double GetVisibleSince(const Object& object);
// Returns the position on the screen without scaling, which animations change.
Point GetRestPosition(const Object& object);
}  // namespace VisibilityTracker
