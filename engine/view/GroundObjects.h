#pragma once
#include <span>
#include <vector>

#include "engine/base/Geometry.h"

struct GroundTheme;

// An object that stands on the ground, such as a tree or a house. The ground is painted around it.
struct GroundObject {
    Point Position;
    bool IsLarge = false;
    // Whether the rectangular yard of another large object begins where the yard of this one ends.
    bool HasYardOnLeft = false, HasYardOnRight = false;
    // Whether the rectangular yard of this object is smaller on a side, because it would touch another yard there.
    bool HasGapOnLeft = false, HasGapOnRight = false, HasGapBelow = false, HasGapAbove = false;
    // Other large objects to which a trodden path can lead from here. Each path belongs to only one of its two objects.
    std::vector<Point> PathEnds;
};

// Returns the objects inside `area` on the ground with this theme. The result for a position must never change, because
// the ground is painted only once.
using GroundObjectFinder = std::vector<GroundObject> (*)(const GroundTheme& theme, const Rect& area);
// Sets the function that finds the objects on all grounds. Without it, all grounds are empty.
void SetGroundObjectFinder(GroundObjectFinder finder);
