#include "battle/fighters/WalkAround.h"

#include "battle/fight/Layers.h"
#include "engine/physics/Physics.h"

namespace {
// Trees and rocks are circles; fences, carts and landmarks are capsules. Only the edges of the field are rectangles.
bool CanWalkAround(const Collider& obstacle) {
    return dynamic_cast<const Circle*>(&obstacle) || dynamic_cast<const Capsule*>(&obstacle);
}

// Returns the center of a circle, or the middle line of a capsule.
Rect GetMiddleLine(const Collider& obstacle) {
    const Shape shape = obstacle.GetWorldShape();
    return shape.GetBounds().Inset(shape.Radius);
}

// Returns an obstacle that the hero touches, walks into and can walk around. Returns nullptr if there is none.
const Collider* FindObstacleAhead(Point position, Direction direction, float bodyRadius) {
    constexpr float maxGap = .02f;
    for (const Collider* obstacle :
         Physics::FindColliders(Shape::MakeCircle(position, bodyRadius + maxGap), Obstacles)) {
        if (!CanWalkAround(*obstacle)) continue;
        const bool isAhead = Dot(direction, GetMiddleLine(*obstacle).ClosestPoint(position) - position) > 0;
        if (isAhead) return obstacle;
    }
    return nullptr;
}

// Returns the vector, rotated counterclockwise by 90 degrees.
Vec RotateLeft(Vec vec) { return {-vec.Y, vec.X}; }

// Returns the direction along the edge of an obstacle. Both ways around the obstacle are possible. The hero takes the
// way to which `direction` points. If the hero walks straight into the edge, it takes the shorter way.
Direction GetDirectionAlongEdge(const Collider& obstacle, Point position, Direction direction) {
    constexpr float noticeableShare = .1f;  // of a step; about 6 degrees
    const Rect middleLine = GetMiddleLine(obstacle);
    const Vec counterclockwise = RotateLeft(position - middleLine.ClosestPoint(position));
    const float sidewaysShare = Dot(direction, counterclockwise) / counterclockwise.Length();
    const bool walksStraightIntoEdge = std::abs(sidewaysShare) < noticeableShare;
    const float side =
        walksStraightIntoEdge ? Dot(direction, RotateLeft(position - middleLine.Center())) : sidewaysShare;
    return Direction(side >= 0 ? counterclockwise : -counterclockwise);
}
}  // namespace

Direction GetDirectionAroundObstacles(Point position, Direction direction, float bodyRadius) {
    const Collider* obstacle = FindObstacleAhead(position, direction, bodyRadius);
    return obstacle ? GetDirectionAlongEdge(*obstacle, position, direction) : direction;
}
