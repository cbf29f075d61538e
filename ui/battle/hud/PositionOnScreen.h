#pragma once
#include "engine/screen/Box.h"

// Converts between positions on the screen and positions in a parent that fills the screen, except for a margin on each
// side. All positions and sizes are in pixels.
namespace PositionOnScreen {

// Returns the area of the parent. `parent` needs a box with all four margins.
Rect GetParentArea(const Object& parent);
// Returns the area that a child of such a parent occupies.
Rect GetArea(const Object& child);
void MoveTo(Object& child, Point positionOnScreen);

}  // namespace PositionOnScreen
