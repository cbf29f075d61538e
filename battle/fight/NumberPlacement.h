#pragma once
#include <optional>
#include <vector>

#include "engine/base/Geometry.h"

// Returns an area for a damage number close to `position`. The area covers neither the player's hero nor the areas of
// other numbers. Returns nullopt if there is no room.
std::optional<Rect> FindAreaForNumber(Point position, Vec numberSize, const std::vector<Rect>& occupiedAreas);
// Whether the player's hero covers a part of the area.
bool IsBehindPlayer(const Rect& area);
