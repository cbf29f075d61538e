#pragma once
#include "engine/base/Geometry.h"

// The trace of a blade that swings counterclockwise around a center. It looks like a stroke of a brush: a white edge,
// and inside of it tapered streaks in three shades. The sweep is in degrees, and symmetrical to the positive x axis.
struct Slash {
    float Radius = 0;     // pixels
    float Thickness = 0;  // pixels
    float Sweep = 0;
    Color Light, Strong, Deep;

    float Age = 0;          // seconds
    float Life = 1;         // seconds
    float EndDuration = 0;  // seconds at the end of the life in which the streaks become shorter
};
void DrawSlash(const Slash& slash);
