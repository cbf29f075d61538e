// Ways in which projectiles and other objects move. Each function starts a movement that continues by itself.
#include "battle/fight/Flight.h"

#include "engine/base/Time.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"

namespace {
// Moves an object towards `goal` for one update. Returns true if the object has arrived.
bool MoveOneStep(Object& object, Point goal, float speed) {
    constexpr float tolerance = .01f;  // allows for rounding errors
    Point position = object.WorldPosition();
    if (position != goal) object.Rotation = (goal - position).AngleDegrees();
    object.SetWorldPosition(MoveTowards(position, goal, speed * Time::Delta()));
    return Distance(object.WorldPosition(), goal) < tolerance;
}

// Checks one axis: whether an object outside of the range moves further away from it.
bool IsLeavingRange(float position, float velocity, float min, float max) {
    return (position < min && velocity < 0) || (position > max && velocity > 0);
}
}  // namespace

Tween FlyForward(Object& object, float speed) {
    return RunEveryStepUntilTrue(object, [&object, speed] {
        object.Position += Direction::FromDegrees(object.Rotation) * (speed * Time::Delta());
        return KeepRunning;
    });
}
Tween FlyToPosition(Object& object, Point goal, float speed) {
    return RunEveryStepUntilTrue(object, [=, &object] { return MoveOneStep(object, goal, speed); });
}
Tween FlyTowardsObject(Object& object, Object& target, float speed) {
    return RunEveryStepUntilTrue(object, [=, &object, targetRef = Ref(target)] {
        return !targetRef || MoveOneStep(object, targetRef->WorldPosition(), speed);
    });
}
Tween FlyAcrossScreen(Object& object, float heightAboveCenter, float duration, bool toLeft) {
    constexpr float margin = 3;  // distance from the edge of the screen at the start and at the end
    const Rect flightArea = Camera::GetCurrent()->GetVisibleArea().Expanded(margin);
    const float left = flightArea.X, right = flightArea.MaxX();
    const float y = flightArea.Center().Y + heightAboveCenter;
    const Point start{toLeft ? right : left, y};
    const Point end{toLeft ? left : right, y};
    object.SetWorldPosition(start);
    object.Scale.X = toLeft ? -std::abs(object.Scale.X) : std::abs(object.Scale.X);
    return MoveToWorld(object, end, {.Seconds = duration, .Curve = Ease::Linear});
}
bool BounceAtViewEdge(Object& object) {
    if (!Camera::GetCurrent()) return false;
    Rect visibleArea = Camera::GetCurrent()->GetVisibleArea();
    Point position = object.WorldPosition();
    Vec direction = Direction::FromDegrees(object.Rotation);
    bool leavesSideways = IsLeavingRange(position.X, direction.X, visibleArea.X, visibleArea.MaxX());
    bool leavesVertically = IsLeavingRange(position.Y, direction.Y, visibleArea.Y, visibleArea.MaxY());
    if (!leavesSideways && !leavesVertically) return false;
    if (leavesSideways) direction.X = -direction.X;
    if (leavesVertically) direction.Y = -direction.Y;
    object.Rotation = direction.AngleDegrees();
    return true;
}
void ShrinkAndReturnToPool(Object& object, float delay) {
    constexpr float shrinkDuration = .1f, endScale = .3f;
    ScaleTo(object, object.Scale * endScale,
            {.Seconds = shrinkDuration, .Curve = Ease::InQuad, .Delay = delay - shrinkDuration});
    Pool::ReleaseAfter(object, delay);
}
Tween FollowObject(Object& object, Object& target) {
    return RunEveryStepUntilTrue(object, [&object, targetRef = Ref(target)] {
        if (!targetRef || !targetRef->IsActive()) return StopRunning;
        object.SetWorldPosition(targetRef->WorldPosition());
        return KeepRunning;
    });
}
