#include "battle/fight/Flight.h"

#include "engine/base/Time.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"

namespace {
// Moves an object towards `goal` for one update. Returns true if the object has arrived.
bool MoveOneStep(Object& object, Point goal, float speed) {
    Point position = object.WorldPosition();
    if (position != goal) object.Rotation = (goal - position).AngleDegrees();
    object.SetWorldPosition(MoveTowards(position, goal, speed * Time::Delta()));
    return Distance(object.WorldPosition(), goal) < .01f;
}
}  // namespace

Tween FlyForward(Object& object, float speed) {
    return RunEveryStep(object, [&object, speed] {
        object.Position += Direction::FromDegrees(object.Rotation) * (speed * Time::Delta());
        return KeepRunning;
    });
}
Tween FlyToPosition(Object& object, Point goal, float speed) {
    return RunEveryStep(object, [=, &object] { return MoveOneStep(object, goal, speed); });
}
Tween FlyTowardsObject(Object& object, Object& target, float speed) {
    return RunEveryStep(object, [=, &object, targetRef = Ref(target)] {
        return !targetRef || MoveOneStep(object, targetRef->WorldPosition(), speed);
    });
}
Tween FlyAcrossScreen(Object& object, float height, float duration, bool toLeft) {
    constexpr float margin = 3;
    Rect visibleArea = Camera::GetCurrent()->GetVisibleArea().Inset(-margin);
    float y = visibleArea.Center().Y + height;
    object.SetWorldPosition({toLeft ? visibleArea.MaxX() : visibleArea.X, y});
    object.Scale.X = toLeft ? -std::abs(object.Scale.X) : std::abs(object.Scale.X);
    return MoveToWorld(object, {toLeft ? visibleArea.X : visibleArea.MaxX(), y},
                       {.Seconds = duration, .Curve = Ease::Linear});
}
bool BounceAtViewEdge(Object& object) {
    if (!Camera::GetCurrent()) return false;
    Rect visibleArea = Camera::GetCurrent()->GetVisibleArea();
    Point position = object.WorldPosition();
    Vec direction = Direction::FromDegrees(object.Rotation);
    bool leavesSideways =
        (position.X < visibleArea.X && direction.X < 0) || (position.X > visibleArea.MaxX() && direction.X > 0);
    bool leavesVertically =
        (position.Y < visibleArea.Y && direction.Y < 0) || (position.Y > visibleArea.MaxY() && direction.Y > 0);
    if (leavesSideways) direction.X = -direction.X;
    if (leavesVertically) direction.Y = -direction.Y;
    if (leavesSideways || leavesVertically) object.Rotation = direction.AngleDegrees();
    return leavesSideways || leavesVertically;
}
void ShrinkAndRelease(Object& object, float delay) {
    constexpr float shrinkDuration = .1f, endScale = .3f;
    ScaleTo(object, object.Scale * endScale,
            {.Seconds = shrinkDuration, .Curve = Ease::InQuad, .Delay = delay - shrinkDuration});
    Pool::Release(object, delay);
}
Tween FollowObject(Object& object, Object& target) {
    return RunEveryStep(object, [&object, targetRef = Ref(target)] {
        if (!targetRef || !targetRef->IsActive()) return true;
        object.SetWorldPosition(targetRef->WorldPosition());
        return KeepRunning;
    });
}
