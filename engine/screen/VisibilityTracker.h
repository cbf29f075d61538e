#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/ScopedHold.h"

class Box;
class Object;

// Records which components were visible in the last third of a second. If a component has appeared under the finger
// more recently, the player did not intend to touch it.
namespace VisibilityTracker {
// Distance in pixels. A component that has moved farther is treated as if it had just appeared.
constexpr float MoveTolerance = 40;

// Records the visible components. Call it at the end of each step.
void Update();
// Prevents Update() from recording the visible components until the hold is released. Test scripts use this to save
// time while they do not touch the screen.
ScopedHold PauseTracking();
// Whether the player has had time to see this box before touching it at `touchedPixel`. A box with a new text or scale
// counts as the same box, but a box that has just been enabled or moved counts as new.
bool HasPlayerHadTimeToSee(Box& box, Point touchedPixel);
// Returns the position on the screen without the effects of scaling, because animations change the scale.
Point GetUnscaledScreenPosition(const Object& object);
}  // namespace VisibilityTracker
