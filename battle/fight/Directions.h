#pragma once
#include "engine/base/Geometry.h"
#include "framework/Draws.h"

// Returns a random direction.
inline Direction GetRandomDirection() { return Direction::FromDegrees(MathExtension::Random(0.f, 360.f)); }

// Returns one of `directionCount` evenly spaced directions. Index 0 points up, the others follow counterclockwise.
inline Direction GetEvenlySpacedDirection(int index, int directionCount) {
    return Direction::FromDegrees(90 + 360.f / float(directionCount) * float(index));
}
