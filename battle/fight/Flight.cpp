// Ways in which projectiles and other objects move. Each function that returns a Tween starts a movement, which
// continues by itself until it is complete or the object is released.
#include "battle/fight/Flight.h"

#include <cmath>

#include "battle/fight/Layers.h"
#include "engine/base/Time.h"
#include "engine/physics/Physics.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"

namespace {
// Moves an object towards `goal` for one update. Returns true if the object has arrived.
bool MoveOneStep(Object& object, Point goal, float speed) {
    constexpr float tolerance = .01f;  // allows for rounding errors
    const Point position = object.WorldPosition();
    if (position != goal) object.Rotation = (goal - position).AngleDegrees();
    object.SetWorldPosition(MoveTowards(position, goal, speed * Time::Delta()));
    return Distance(object.WorldPosition(), goal) < tolerance;
}

// Checks one axis: whether an object outside of the range moves further away from it.
bool IsLeavingRange(float position, float velocity, float min, float max) {
    return (position < min && velocity < 0) || (position > max && velocity > 0);
}
}  // namespace

Tween RunEveryStep(Object& object, std::function<void()> callback) {
    return RunEveryStepUntilTrue(object, [callback = std::move(callback)] {
        callback();
        return KeepRunning;
    });
}

Tween CallAfterDelay(Object& object, float delay, std::function<void()> callback) {
    auto changeNothing = [](float) {};  // only the end of the animation matters
    return Animate(object, {.Seconds = delay}, changeNothing).OnComplete(std::move(callback));
}

Tween FlyForward(Object& object, float speed) {
    return RunEveryStep(object, [&object, speed] {
        object.Position += Direction::FromDegrees(object.Rotation) * (speed * Time::Delta());
    });
}

Tween FlyToPosition(Object& object, Point goal, float speed) {
    return RunEveryStepUntilTrue(object, [=, &object] { return MoveOneStep(object, goal, speed); });
}

Tween FlyTowardsObject(Object& object, Object& target, float speed) {
    return RunEveryStepUntilTrue(object, [=, &object, targetRef = Ref(target)] {
        const bool isTargetGone = !targetRef;
        return isTargetGone || MoveOneStep(object, targetRef->WorldPosition(), speed);
    });
}

Tween FlyAcrossScreen(Object& object, float heightAboveCenter, float duration, FlightSide start) {
    constexpr float margin = 3;  // distance from the edge of the screen at the start and at the end
    const Rect flightArea = Camera::GetCurrent()->GetVisibleArea().Expanded(margin);
    const float y = flightArea.Center().Y + heightAboveCenter;
    const Point left{flightArea.X, y}, right{flightArea.MaxX(), y};
    const bool fliesToRight = start == FlightSide::FromLeft;
    object.SetWorldPosition(fliesToRight ? left : right);
    object.Scale.X = fliesToRight ? std::abs(object.Scale.X) : -std::abs(object.Scale.X);
    return MoveToWorld(object, fliesToRight ? right : left, {.Seconds = duration, .Curve = Ease::Linear});
}

bool BounceAtViewEdge(Object& object) {
    if (!Camera::GetCurrent()) return false;
    const Rect visibleArea = Camera::GetCurrent()->GetVisibleArea();
    const Point position = object.WorldPosition();
    Vec direction = Direction::FromDegrees(object.Rotation);
    const bool leavesSideways = IsLeavingRange(position.X, direction.X, visibleArea.X, visibleArea.MaxX());
    const bool leavesVertically = IsLeavingRange(position.Y, direction.Y, visibleArea.Y, visibleArea.MaxY());
    if (!leavesSideways && !leavesVertically) return false;
    if (leavesSideways) direction.X = -direction.X;
    if (leavesVertically) direction.Y = -direction.Y;
    object.Rotation = direction.AngleDegrees();
    return true;
}

// The walls of a field can be anywhere, so this function looks for them instead of comparing coordinates.
void BounceAtFieldEdge(Object& object) {
    constexpr float lookAhead = .8f;
    const Point position = object.WorldPosition();
    Vec direction = Direction::FromDegrees(object.Rotation);
    const Vec sideways{std::copysign(lookAhead, direction.X), 0};
    const Vec vertically{0, std::copysign(lookAhead, direction.Y)};
    if (Physics::HasColliderAt(position + sideways, LayerInt::Bound)) direction.X = -direction.X;
    if (Physics::HasColliderAt(position + vertically, LayerInt::Bound)) direction.Y = -direction.Y;
    object.Rotation = direction.AngleDegrees();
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
