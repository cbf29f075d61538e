// Moves the camera. Camera.cpp defines how much of the world is visible from a position.
//
//   - In each step, the camera moves closer to its target, usually the hero. A temporary target has priority.
//   - FlyToAndBack() interrupts this, for example to show a boss.
//   - Shake() moves only the view, not the camera, so it can happen at the same time.
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/view/Camera.h"

namespace {
// Returns the range in which the center of the view may move along one axis. Example: a field is 30 units long, and the
// view 12 units. The view may also show 3 units beyond each end of the field, so its center has a range of 24 units. A
// field that fits into the view does not scroll.
float GetScrollRange(float fieldLength, float viewLength) {
    constexpr float visibleMargin = 3;  // world units beyond each end of the field
    const bool fitsIntoView = fieldLength <= viewLength;
    return fitsIntoView ? 0 : fieldLength + 2 * visibleMargin - viewLength;
}

// Returns the center of a view that shows the target, but not too much of the outside of the battlefield.
Point GetViewCenter(Point target, const Rect& field, Vec viewSize) {
    const bool isUnlimited = field.IsEmpty();
    if (isUnlimited) return target;
    const Vec scrollRange{GetScrollRange(field.W, viewSize.X), GetScrollRange(field.H, viewSize.Y)};
    return Rect::FromCenter(field.Center(), scrollRange).ClosestPoint(target);
}
}  // namespace

void Camera::Follow(Object& target) {
    mainTarget = &target;
    Owner().SetWorldPosition(GetPositionToShow(target.WorldPosition()));
}

ScopedHold Camera::FollowTemporarily(Object& target) {
    temporaryTarget = &target;
    return ScopedHold([camera = Ref<Camera>(this), target = &target] {
        if (camera && camera->temporaryTarget.Get() == target) camera->temporaryTarget = nullptr;
    });
}

void Camera::LateUpdate() {
    const Object* target = temporaryTarget ? temporaryTarget.Get() : mainTarget.Get();
    if (target && !isFlying) MoveCloserTo(*target);
    Sound::SetListenerArea(GetVisibleArea());
}

void Camera::MoveCloserTo(const Object& target) {
    constexpr float followRate = 8;  // fraction of the distance per second, for an exponential approach
    const float fraction = 1 - std::exp(-followRate * Time::Delta());
    const Point goal = GetPositionToShow(target.WorldPosition());
    Owner().SetWorldPosition(Lerp(Owner().WorldPosition(), goal, fraction));
}

Routine Camera::FlyToAndBackRoutine(Point position, FlightDurations durations) {
    const ScopedHold flight = isFlying.SetTemporarily();
    co_await MoveToWorld(Owner(), GetPositionToShow(position), {.Seconds = durations.FlyThere, .Curve = Ease::Linear});
    co_await Seconds(durations.Stay);
    if (!mainTarget) co_return;
    co_await MoveToWorld(Owner(), GetPositionToShow(mainTarget->WorldPosition()),
                         {.Seconds = durations.FlyBack, .Curve = Ease::Linear});
}

void Camera::Shake(float amplitude, float duration) {
    // Angles during the whole animation, in radians. They are different, so that the path looks random.
    constexpr float angleX = 40, angleY = 55;
    Animate(Owner(), {.Seconds = duration, .Curve = Ease::Linear}, [this, amplitude](float progress) {
        shakeOffset = Vec{std::sin(progress * angleX), std::sin(progress * angleY + 1)} * (amplitude * (1 - progress));
    });
}

// Returns the camera position that shows the target in the center of the unobstructed area, which panels do not cover.
// Near the edges of the battlefield, the target is off-center.
Point Camera::GetPositionToShow(Point target) const {
    const Rect visibleArea = GetVisibleArea(), unobstructedArea = GetUnobstructedArea();
    const Point unobstructedCenter = GetViewCenter(target, FieldBounds, unobstructedArea.Size());
    const Vec fromUnobstructedToVisibleCenter = visibleArea.Center() - unobstructedArea.Center();
    const Point cameraPosition = unobstructedCenter + fromUnobstructedToVisibleCenter;

    // If panels cover most of a small window, the target could now be off the screen. So it always stays inside of this
    // part of the visible area.
    constexpr float maxTargetArea = .8f;
    return Rect::FromCenter(target, visibleArea.Size() * maxTargetArea).ClosestPoint(cameraPosition);
}
