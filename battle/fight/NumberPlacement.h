#pragma once
#include <optional>
#include <vector>

#include "engine/base/Geometry.h"

// Returns an area for a damage number close to `position`. The area covers neither the player's hero nor the areas of
// other numbers. Returns nullopt if there is no room.
std::optional<Rect> FindAreaForNumber(Point position, Vec numberSize, const std::vector<Rect>& occupiedAreas);
// Returns the area of a boss without its arms and weapons. `figure` is the area of the whole picture.
Rect GetAreaOfBody(const Rect& figure);
// Returns the position beside the head of a boss, on the side that is closer to the center of the screen.
Point GetPositionBesideHead(const Rect& body, Vec numberSize);
