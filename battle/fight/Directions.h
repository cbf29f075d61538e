#pragma once
#include "engine/base/Geometry.h"
#include "framework/Draws.h"

// Any direction, each as likely as the other.
inline Direction GetRandomDirection() { return Direction::FromDegrees(MathExtension::Random(0.f, 360.f)); }

// Where one of several goes that spread evenly all around: the first one up, the others against the clock.
inline Direction GetRingDirection(int index, int count) {
    return Direction::FromDegrees(90 + 360.f / float(count) * float(index));
}
