#pragma once
#include <vector>

#include "engine/world/Object.h"

// A part of a warning strip (see WarningStrip). The polygon is convex, and its corners are listed counterclockwise. The
// X of a corner is the distance from the start of the strip, and Y the distance from the strip's center line, both in
// units.
using Polygon = std::vector<Point>;

// Removes the part of a polygon beyond a line through `linePosition`. `outwards` points at the removed side.
Polygon CutAtLine(const Polygon& polygon, Point linePosition, Vec outwards);
// Returns a smaller polygon, whose sides are `margin` units farther inside.
Polygon Shrink(const Polygon& polygon, float margin);

void DrawPolygon(const Object& strip, const Polygon& polygon, Color color);
// Draws a closed line along the inside of a polygon, except for its part before `startX`.
void DrawOutline(const Object& strip, const Polygon& polygon, float lineWidth, float startX, Color color);
