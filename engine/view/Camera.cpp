// Decides which part of the world is visible. The last functions of this file define how large this part is, and the
// functions before them where it is.
#include "engine/view/Camera.h"

#include "engine/base/Time.h"
#include "engine/pictures/Renderer.h"
#include "engine/sound/Sound.h"

COMPONENT(Camera);

namespace {
Ref<Camera> current;
}

Camera* Camera::GetCurrent() { return current; }
void Camera::OnEnable() { current = this; }
void Camera::OnDisable() { Sound::SetListenerArea({}); }

void Camera::Follow(Object& target) {
    mainTarget = &target;
    Owner().SetWorldPosition(GetCameraPositionFor(target.WorldPosition()));
}

ScopedHold Camera::FollowTemporarily(Object& target) {
    temporaryTarget = &target;
    return ScopedHold([camera = Ref<Camera>(this), target = &target] {
        if (camera && camera->temporaryTarget.Get() == target) camera->temporaryTarget = nullptr;
    });
}

void Camera::LateUpdate() {
    Object* target = temporaryTarget ? temporaryTarget.Get() : mainTarget.Get();
    if (target && !isFlying) MoveCloserTo(*target);
    Sound::SetListenerArea(GetVisibleArea());
}

void Camera::MoveCloserTo(const Object& target) {
    constexpr float followRate = 8;  // fraction of the distance per second, for an exponential approach
    float fraction = 1 - std::exp(-followRate * Time::Delta());
    Point goal = GetCameraPositionFor(target.WorldPosition());
    Owner().SetWorldPosition(Lerp(Owner().WorldPosition(), goal, fraction));
}

Routine Camera::FlyToAndBackRoutine(Point position, float flyDuration, float returnDuration, float stayDuration) {
    ScopedHold flight = isFlying.SetTemporarily();
    co_await MoveToWorld(Owner(), GetCameraPositionFor(position), {.Seconds = flyDuration, .Curve = Ease::Linear});
    co_await Seconds(stayDuration);
    if (!mainTarget) co_return;
    co_await MoveToWorld(Owner(), GetCameraPositionFor(mainTarget->WorldPosition()),
                         {.Seconds = returnDuration, .Curve = Ease::Linear});
}

// Returns the range in which the center of the view may move along one axis. Example: a field is 30 units long, and the
// view 12 units. The view may also show 3 units beyond each end of the field, so its center has a range of 24 units. A
// field that fits into the view does not scroll.
static float GetScrollRange(float fieldLength, float viewLength) {
    constexpr float visibleMargin = 3;  // world units beyond each end of the field
    const bool fitsIntoView = fieldLength <= viewLength;
    return fitsIntoView ? 0 : fieldLength + 2 * visibleMargin - viewLength;
}

// Returns the point nearest to the target at which the view does not show too much of the outside.
static Point LimitToField(Point target, const Rect& field, Vec viewSize) {
    if (field.IsEmpty()) return target;
    const Vec scrollRange{GetScrollRange(field.W, viewSize.X), GetScrollRange(field.H, viewSize.Y)};
    return Rect::FromCenter(field.Center(), scrollRange).ClosestPoint(target);
}

// Returns the camera position that shows the target in the center of the unobstructed area. Near the edges of the
// battlefield, the target is shown off-center.
Point Camera::GetCameraPositionFor(Point targetPosition) const {
    const Rect visibleArea = GetVisibleArea();
    const Rect unobstructedArea = GetUnobstructedArea();
    const Point unobstructedCenter = LimitToField(targetPosition, FieldBounds, unobstructedArea.Size());
    // The camera position is the center of the whole visible area, including the parts that panels cover.
    const Point cameraPosition = unobstructedCenter + (visibleArea.Center() - unobstructedArea.Center());

    // In a small window, the previous lines could move the target off the screen. So the distance between the target
    // and the center of the screen is limited to this fraction of the visible area.
    constexpr float maxTargetArea = .8f;
    return Rect::FromCenter(targetPosition, visibleArea.Size() * maxTargetArea).ClosestPoint(cameraPosition);
}

Tween Camera::AnimateSize(float size, Motion motion) {
    return Animate(Owner(), motion, [this, from = Size, size](float t) { Size = Lerp(from, size, t); });
}

void Camera::Shake(float amplitude, float duration) {
    constexpr float frequencyX = 40, frequencyY = 55;  // two different frequencies, so that the path looks random
    Animate(Owner(), {.Seconds = duration, .Curve = Ease::Linear}, [this, amplitude](float t) {
        shakeOffset = Vec{std::sin(t * frequencyX), std::sin(t * frequencyY + 1)} * (amplitude * (1 - t));
    });
}

Rect Camera::GetViewport() const {
    constexpr float maxAspectRatio = 2;  // about that of a phone in landscape format
    const Vec screen = Renderer::GetScreenSize();
    const float width = ZoomsInWideWindow ? std::min(screen.X, screen.Y * maxAspectRatio) : screen.X;
    return Rect::FromCenter(Point() + screen / 2, {width, screen.Y});
}

float Camera::GetPixelsPerUnit() const {
    const Vec viewport = GetViewport().Size();
    // In a wide window, the width then shows what a phone shows along its height.
    const float mainLength = ZoomsInWideWindow ? std::max(viewport.X, viewport.Y) : viewport.Y;
    return mainLength / (2 * Size);
}

Rect Camera::GetVisibleArea() const {
    return Rect::FromCenter(Owner().WorldPosition() + shakeOffset, GetViewport().Size() / GetPixelsPerUnit());
}

Rect Camera::GetUnobstructedArea() const {
    Rect visible = GetVisibleArea();
    Vec minMargin = Vec{CoveredMargins.Left, CoveredMargins.Bottom} / GetPixelsPerUnit();
    Vec totalMargin = CoveredMargins.GetTotalSize() / GetPixelsPerUnit();
    return {visible.X + minMargin.X, visible.Y + minMargin.Y, visible.W - totalMargin.X, visible.H - totalMargin.Y};
}

Transform Camera::GetWorldToScreenTransform() const {
    float zoom = GetPixelsPerUnit();
    Vec position = Owner().WorldPosition().ToVec() + shakeOffset;
    return Transform::Create(GetViewport().Center() - position.ScaledBy({zoom, -zoom}), {zoom, -zoom});
}
