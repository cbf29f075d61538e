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

Tween FlyAhead(Object& o, float speed) {
    return RunEveryStep(o, [&o, speed] {
        o.Position += Direction::FromDegrees(o.Rotation) * (speed * Time::Delta());
        return false;
    });
}
Tween FlyTo(Object& o, Point goal, float speed) {
    return RunEveryStep(o, [=, &o] { return Approach(o, goal, speed); });
}
Tween FlyAfter(Object& o, Object& target, float speed) {
    return RunEveryStep(o, [=, &o, to = Ref(target)] { return !to || Approach(o, to->WorldPosition(), speed); });
}
Tween CrossView(Object& o, float height, float seconds, bool back) {
    constexpr float outside = 3;
    Rect seen = Camera::S()->GetVisibleArea().Inset(-outside);
    float y = seen.Center().Y + height;
    o.SetWorldPosition({back ? seen.MaxX() : seen.X, y});
    o.Scale.X = back ? -std::abs(o.Scale.X) : std::abs(o.Scale.X);
    return MoveToWorld(o, {back ? seen.X : seen.MaxX(), y}, {.Seconds = seconds, .Curve = Ease::Linear});
}
bool BounceInView(Object& o) {
    if (!Camera::S()) return false;
    Rect seen = Camera::S()->GetVisibleArea();
    Point here = o.WorldPosition();
    Vec way = Direction::FromDegrees(o.Rotation);
    bool aside = here.X < seen.X ? way.X < 0 : here.X > seen.MaxX() && way.X > 0;
    bool upward = here.Y < seen.Y ? way.Y < 0 : here.Y > seen.MaxY() && way.Y > 0;
    if (aside) way.X = -way.X;
    if (upward) way.Y = -way.Y;
    if (aside || upward) o.Rotation = way.AngleDegrees();
    return aside || upward;
}
void EbbAway(Object& o, float seconds) {
    constexpr float shrinking = .1f, smallest = .3f;
    ScaleTo(o, o.Scale * smallest, {.Seconds = shrinking, .Curve = Ease::InQuad, .Delay = seconds - shrinking});
    Pool::Release(o, seconds);
}
Tween GoWith(Object& o, Object& other) {
    return RunEveryStep(o, [&o, with = Ref(other)] {
        if (!with || !with->IsActive()) return true;
        o.SetWorldPosition(with->WorldPosition());
        return false;
    });
}
