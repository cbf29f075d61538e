#pragma once
#include <vector>

#include "engine/base/Geometry.h"

// Finds positions for markers at the edge of the screen.
namespace BorderPlacement {

// Returns the point where the line from `start` through `target` leaves `area`, also if `target` is inside the area.
Point GetLineExitPoint(const Rect& area, Point start, Point target);

// Returns the position on the edges of `border` that is nearest to `position` and outside of all `occupiedAreas`.
// Prefers positions near `previousPosition`, so that markers do not keep swapping places. Returns `position` if no edge
// is free.
Point FindFreePosition(Point position, Point previousPosition, const Rect& border,
                       const std::vector<Rect>& occupiedAreas);

}  // namespace BorderPlacement
