#include "battle/enemies/bosses/ThrowPosition.h"

#include "battle/fight/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/view/Camera.h"

// Goes upwards from the target until the boss would touch a wall or leave the visible area.
static Point FindHighestPositionAbove(Point target, float bossRadius) {
    constexpr float topMargin = 2, step = .25f;
    const float maxY = Camera::GetCurrent()->GetUnobstructedArea().MaxY() - topMargin;
    const Vec nextHeadOffset{0, bossRadius + step};
    Point position = target;
    while (position.Y < maxY && !Physics::HasColliderAt(position + nextHeadOffset, LayerInt::Bound)) position.Y += step;
    return position;
}

Point FindPositionHighAbove(Point target, float bossRadius) {
    constexpr float minDistance = 4;
    const Point highestPosition = FindHighestPositionAbove(target, bossRadius);
    const bool isHighEnough = highestPosition.Y - target.Y >= minDistance;
    if (isHighEnough) return highestPosition;
    const Vec toRight{minDistance, 0}, bossEdge{bossRadius, 0};
    const bool isWallOnRight = Physics::HasColliderAt(highestPosition + toRight + bossEdge, LayerInt::Bound);
    return isWallOnRight ? highestPosition - toRight : highestPosition + toRight;
}
