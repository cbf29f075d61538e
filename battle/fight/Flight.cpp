#include "battle/fight/Flight.h"

#include "engine/base/Time.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"

namespace {
// One step; true when it is there.
bool Approach(Object& o, Point goal, float speed) {
    Point at = o.WorldPosition();
    if (at != goal) o.Rotation = (goal - at).AngleDegrees();
    o.SetWorldPosition(MoveTowards(at, goal, speed * Time::Delta()));
    return Distance(o.WorldPosition(), goal) < .01f;
}
}  // namespace

Tween FlyForward(Object& object, float speed) {
    return RunEveryStep(object, [&object, speed] {
        object.Position += Direction::FromDegrees(object.Rotation) * (speed * Time::Delta());
        return false;
    });
}
Tween FlyToPosition(Object& object, Point goal, float speed) {
    return RunEveryStep(object, [=, &object] { return Approach(object, goal, speed); });
}
Tween FlyAfterObject(Object& object, Object& target, float speed) {
    return RunEveryStep(object,
                        [=, &object, to = Ref(target)] { return !to || Approach(object, to->WorldPosition(), speed); });
}
Tween FlyAcrossView(Object& object, float height, float duration, bool toLeft) {
    constexpr float outside = 3;
    Rect seen = Camera::S()->GetVisibleArea().Inset(-outside);
    float y = seen.Center().Y + height;
    object.SetWorldPosition({toLeft ? seen.MaxX() : seen.X, y});
    object.Scale.X = toLeft ? -std::abs(object.Scale.X) : std::abs(object.Scale.X);
    return MoveToWorld(object, {toLeft ? seen.X : seen.MaxX(), y}, {.Seconds = duration, .Curve = Ease::Linear});
}
bool BounceAtViewEdge(Object& object) {
    if (!Camera::S()) return false;
    Rect seen = Camera::S()->GetVisibleArea();
    Point here = object.WorldPosition();
    Vec way = Direction::FromDegrees(object.Rotation);
    bool aside = here.X < seen.X ? way.X < 0 : here.X > seen.MaxX() && way.X > 0;
    bool upward = here.Y < seen.Y ? way.Y < 0 : here.Y > seen.MaxY() && way.Y > 0;
    if (aside) way.X = -way.X;
    if (upward) way.Y = -way.Y;
    if (aside || upward) object.Rotation = way.AngleDegrees();
    return aside || upward;
}
void ShrinkAndRelease(Object& object, float delay) {
    constexpr float shrinking = .1f, smallest = .3f;
    ScaleTo(object, object.Scale * smallest, {.Seconds = shrinking, .Curve = Ease::InQuad, .Delay = delay - shrinking});
    Pool::Release(object, delay);
}
Tween FollowObject(Object& object, Object& target) {
    return RunEveryStep(object, [&object, with = Ref(target)] {
        if (!with || !with->IsActive()) return true;
        object.SetWorldPosition(with->WorldPosition());
        return false;
    });
}
