// Defines how much of the world is visible, and where it is on the screen. CameraMovement.cpp moves the camera.
//
//     screen               the whole window
//       viewport           the part that shows the world; narrower only in a very wide window
//         visible area     the same part in world units; its center is the position of the camera
//           unobstructed   the part of it that panels do not cover
#include "engine/view/Camera.h"

#include "engine/pictures/Renderer.h"
#include "engine/sound/Sound.h"

COMPONENT(Camera);

namespace {
Ref<Camera> current;
}

Camera* Camera::GetCurrent() { return current; }
void Camera::OnEnable() { current = this; }
void Camera::OnDisable() { Sound::SetListenerArea({}); }

Tween Camera::AnimateSize(float size, Motion motion) {
    return Animate(Owner(), motion, [this, from = Size, size](float t) { Size = Lerp(from, size, t); });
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
    const Rect visible = GetVisibleArea();
    const Vec minMargin = Vec{CoveredMargins.Left, CoveredMargins.Bottom} / GetPixelsPerUnit();
    const Vec totalMargin = CoveredMargins.GetTotalSize() / GetPixelsPerUnit();
    return {visible.X + minMargin.X, visible.Y + minMargin.Y, visible.W - totalMargin.X, visible.H - totalMargin.Y};
}

Transform Camera::GetWorldToScreenTransform() const {
    const float zoom = GetPixelsPerUnit();
    const Vec zoomAndFlip{zoom, -zoom};  // on the screen, the y axis points down
    const Vec position = Owner().WorldPosition().ToVec() + shakeOffset;
    return Transform::Create(GetViewport().Center() - position.ScaledBy(zoomAndFlip), zoomAndFlip);
}
