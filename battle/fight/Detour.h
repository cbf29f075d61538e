#pragma once
#include "engine/base/Geometry.h"

// How somebody comes past what stands in his way: along its edge, always by the same side until his way is free again,
// and by the other side where there is no getting through.
class Detour {
public:
    // The way to take for whoever has that radius and wants to go straight on.
    Direction FindDirection(Point position, Direction direction, float radius);

private:
    // Nothing is near enough to be in his way soon. Somebody only looks around now and then.
    bool IsAreaClear(Point position, float radius);

    float angleOffset = 0;  // how many degrees away from where he wants to go
    float side = 1;         // to the left, or -1: to the right
    bool isClear = false;   // as he has found it at that place and moment
    Point lastCheckPosition;
    double lastCheckTime = -1;
};
