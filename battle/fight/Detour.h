#pragma once
#include "engine/base/Geometry.h"

// Leads a fighter around obstacles. The fighter follows the edge of an obstacle on one side until the way is free, and
// tries the other side if it gets stuck.
class Detour {
public:
    // Returns the walking direction for this update. It leads along one side of an obstacle, and turns back towards
    // `desiredDirection` in steps of 45 degrees. `bodyRadius` is the radius of the fighter's body.
    Direction UpdateDirection(Point position, Direction desiredDirection, float bodyRadius);

private:
    // Increases the angle of the detour until no obstacle is ahead. If all angles are blocked, changes the side.
    void TurnUntilUnblocked(Point position, Direction desiredDirection, float bodyRadius, bool isNewDetour);
    // Whether no obstacle is close. The result is cached until some time has passed or the fighter has moved a little.
    bool IsAreaClear(Point position, float bodyRadius);
    // Returns the direction that deviates from `desiredDirection` by the angle of the current detour.
    Direction GetDetourDirection(Direction desiredDirection) const {
        return desiredDirection.Rotated(side * angleOffset);
    }
    void TryOtherSideOfObstacle();

    float angleOffset = 0;  // degrees between the intended and the actual direction
    float side = 1;         // 1 = left, -1 = right
    bool isClear = false;   // cached result of IsAreaClear()
    Point lastCheckPosition;
    double lastCheckTime = -1;
};
