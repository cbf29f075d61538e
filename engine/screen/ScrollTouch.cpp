// How a scroll view reacts to a finger. The view is always in one of these states:
//
//   - Dragged: it follows the finger. `isDragged` is true.
//   - Animated: ScrollTo() moves it to a certain offset, and the finger has no effect. `animation` is not done.
//   - Gliding: it continues with its last speed after a drag, and returns if it has moved beyond its limits.
//   - Resting: `speed` is 0, and the offset is within the limits.
#include "engine/base/Time.h"
#include "engine/screen/Scroll.h"

void Scroll::OnFingerDown(const Finger& finger) { StartDrag(finger.Position); }

void Scroll::StartDrag(Point fingerPosition) {
    animation.Stop();
    speed = 0;
    isDragged = true;
    dragStartOffset = previousOffset = offset;
    dragStart = fingerPosition;
}

void Scroll::OnFingerMove(const Finger& finger) {
    constexpr float overscrollResistance = 3;  // beyond the limits, the content moves more slowly than the finger
    const bool isScrollingAutomatically = !animation.IsDone();
    if (isScrollingAutomatically) return;
    const bool wasDragInterrupted = !isDragged;  // ScrollTo() was called during the touch
    if (wasDragInterrupted) {
        StartDrag(finger.Position);
        return;
    }
    auto [min, max] = GetOffsetRange();
    const float targetOffset = dragStartOffset - ProjectOntoScrollAxis(finger.Position - dragStart);
    const float limitedOffset = std::clamp(targetOffset, min, max);
    SetOffset(limitedOffset + (targetOffset - limitedOffset) / overscrollResistance);
}

void Scroll::OnFingerUp(const Finger&, bool /*isTap*/) {
    if (!isDragged) return;  // ScrollTo() was called during the touch
    isDragged = false;
    // MeasureDragSpeed() has not measured the movement since the last step yet. On a slow device, this can be the whole
    // swipe. So estimate its speed, as if it had taken this time.
    constexpr float durationOfSlowStep = .1f;  // seconds
    const float speedSinceLastStep = (offset - previousOffset) / durationOfSlowStep;
    if (std::fabs(speedSinceLastStep) > std::fabs(speed)) speed = speedSinceLastStep;
    SnapAfterDrag();
}

// Whether to take over a finger from a child. True if the finger moves along the scroll axis, or has touched a view
// that is still moving.
bool Scroll::ShouldCaptureFinger(const Finger& finger) {
    constexpr float dragThreshold = 24;  // distance in pixels that a finger moves before the view scrolls
    constexpr float catchSpeed = 100;    // speed in pixels per second above which a touch only stops the view
    const bool isViewMoving = std::fabs(speed) > catchSpeed;
    const Vec movement = finger.GetMovement();
    const float onScrollAxis = std::fabs(ProjectOntoScrollAxis(movement));
    const float onOtherAxis = std::fabs(Across ? movement.Y : movement.X);
    return isViewMoving || (onScrollAxis > dragThreshold && onScrollAxis > onOtherAxis);
}

void Scroll::Update() {
    if (isDragged) MeasureDragSpeed();
    else if (animation.IsDone()) GlideAfterDrag();
}

void Scroll::MeasureDragSpeed() {
    constexpr float smoothing = .4f;  // share of the latest step
    speed = Lerp(speed, (offset - previousOffset) / Time::Step, smoothing);
    previousOffset = offset;
}

// Continues the movement of a released view. Slows it down, and returns it to the limits if it has moved beyond them.
void Scroll::GlideAfterDrag() {
    // Each step multiplies the speed by a friction, and returns the view by a fraction of the distance to the limit.
    constexpr float friction = .95f, overscrollFriction = .6f, returnFactor = .2f;
    constexpr float stopSpeed = 10;        // pixels per second
    constexpr float restTolerance = .01f;  // distance in pixels from the limits at which a view rests
    if (std::fabs(speed) < stopSpeed) speed = 0;
    auto [min, max] = GetOffsetRange();
    const float limitedOffset = std::clamp(offset, min, max);
    const bool isResting = speed == 0 && std::fabs(offset - limitedOffset) < restTolerance;
    if (isResting) return;
    const bool isWithinLimits = offset == limitedOffset;
    speed *= isWithinLimits ? friction : overscrollFriction;
    const float nextOffset = offset + speed * Time::Step;
    SetOffset(isWithinLimits ? nextOffset : Lerp(nextOffset, limitedOffset, returnFactor));
}
