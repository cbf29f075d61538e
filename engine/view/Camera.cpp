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

// Returns the position to show in the center of the area that no panel covers. Normally, this is the target's position.
// Near the edge of the battlefield, it is the closest position at which not too much of the outside is visible.
// `viewSize` is the size of the area that no panel covers, in world units.
static Point GetClosestCenter(Point targetPosition, const Rect& fieldBounds, Vec viewSize) {
    constexpr float fieldMargin = 3;  // world units that are visible beyond the edges of the battlefield
    auto getScrollRange = [](float fieldLength, float viewLength) {
        bool isSmallField = fieldLength <= viewLength;
        return isSmallField ? 0 : fieldLength + 2 * fieldMargin - viewLength;
    };
    Vec scrollRange{getScrollRange(fieldBounds.W, viewSize.X), getScrollRange(fieldBounds.H, viewSize.Y)};
    return Rect::FromCenter(fieldBounds.Center(), scrollRange).ClosestPoint(targetPosition);
}

// Returns the camera position that shows the target in the center of the area that no panel covers. Near the edges of
// the battlefield, the target is shown off-center.
Point Camera::GetCameraPositionFor(Point targetPosition) const {
    const Rect visibleArea = GetVisibleArea();
    const Rect unobstructedArea = GetUnobstructedArea();
    Point shownCenter = targetPosition;
    if (!FieldBounds.IsEmpty()) shownCenter = GetClosestCenter(targetPosition, FieldBounds, unobstructedArea.Size());
    Point cameraPosition = shownCenter + (visibleArea.Center() - unobstructedArea.Center());

    constexpr float maxTargetArea = .8f;  // the target stays inside this fraction of the visible area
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
    constexpr float maxAspectRatio = 2;
    Vec screen = Renderer::GetScreenSize();
    float width = Fair ? std::min(screen.X, screen.Y * maxAspectRatio) : screen.X;
    return Rect::FromCenter(Point() + screen / 2, {width, screen.Y});
}

float Camera::GetPixelsPerUnit() const {
    Vec viewport = GetViewport().Size();
    float viewportLength = Fair ? std::max(viewport.X, viewport.Y) : viewport.Y;
    return viewportLength / (2 * Size);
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
