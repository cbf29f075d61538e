#pragma once
#include "engine/view/GroundTheme.h"

// Draws the part of a ground inside `area`, in world units. The drawing coordinates are reference pixels; the y axis
// points down, and the world's origin is at the drawing origin.
void PaintGround(const GroundTheme& theme, const Rect& area);

// Returns the objects whose yards, terraces or lawns can reach into `area`.
std::vector<GroundObject> FindGroundObjectsAround(const GroundTheme& theme, const Rect& area);
