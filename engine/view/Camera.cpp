#include "engine/view/Camera.h"

#include "engine/base/Time.h"
#include "engine/pictures/Renderer.h"
#include "engine/sound/Sound.h"

COMPONENT(Camera)

namespace {
Ref<Camera> current;
}

Camera* Camera::S() { return current; }
void Camera::OnEnable() { current = this; }
void Camera::OnDisable() { Sound::SetListenerArea({}); }

void Camera::Follow(Object& target) {
    followed = &target;
    Owner().SetWorldPosition(GetPositionFor(target.WorldPosition()));
}

Hold Camera::LookAt(Object& target) {
    lookedAt = &target;
    return Hold([camera = Ref<Camera>(this), who = &target] {
        if (camera && camera->lookedAt.Get() == who) camera->lookedAt = nullptr;
    });
}

void Camera::LateUpdate() {
    constexpr float eagerness = 8;  // the share of its way that it goes in a second, if it went on as it begins
    Object* goal = lookedAt ? lookedAt.Get() : followed.Get();
    if (goal && !flying) {
        float part = 1 - std::exp(-eagerness * Time::Delta());
        Owner().SetWorldPosition(Lerp(Owner().WorldPosition(), GetPositionFor(goal->WorldPosition()), part));
    }
    Sound::SetListenerArea(GetVisibleArea());
}

Routine Camera::FlyToAndBackRoutine(Point position, float flyDuration, float returnDuration, float stayDuration) {
    Hold flight = flying.Acquire();
    co_await MoveToWorld(Owner(), GetPositionFor(position), {.Seconds = flyDuration, .Curve = Ease::Linear});
    co_await Seconds(stayDuration);
    if (!followed) co_return;
    co_await MoveToWorld(Owner(), GetPositionFor(followed->WorldPosition()),
                         {.Seconds = returnDuration, .Curve = Ease::Linear});
}

// Where it has to be to show somebody as it should.
Point Camera::GetPositionFor(Point target) const {
    constexpr float beyond = 3;   // so much is seen behind an edge: who stands there has room around him
    constexpr float inner = .8f;  // of the picture: nobody stands outside, also where a field just fits into it
    Rect clear = GetUncoveredArea();
    Point middle = target;  // of what is free
    if (!FieldBounds.IsEmpty()) {
        auto way = [](float field, float clear) { return field <= clear ? 0 : field + 2 * beyond - clear; };
        middle = Rect::FromCenter(FieldBounds.Center(), {way(FieldBounds.W, clear.W), way(FieldBounds.H, clear.H)})
                     .ClosestPoint(target);
    }
    Point place = middle + (GetVisibleArea().Center() - clear.Center());
    return Rect::FromCenter(target, GetVisibleArea().Size() * inner).ClosestPoint(place);
}

Tween Camera::AnimateSize(float size, Motion motion) {
    return Animate(Owner(), motion, [this, from = Size, size](float t) { Size = Lerp(from, size, t); });
}

void Camera::Shake(float distance, float duration) {
    Animate(Owner(), {.Seconds = duration, .Curve = Ease::Linear}, [this, distance](float t) {
        shaken = Vec{std::sin(t * 40), std::sin(t * 55 + 1)} * (distance * (1 - t));
    });
}

Rect Camera::GetViewport() const {
    constexpr float widest = 2;
    Vec screen = Renderer::GetScreenSize();
    return Rect::FromCenter(Point() + screen / 2, {Fair ? std::min(screen.X, screen.Y * widest) : screen.X, screen.Y});
}

float Camera::GetPixelsPerUnit() const {
    Vec window = GetViewport().Size();
    return (Fair ? std::max(window.X, window.Y) : window.Y) / (2 * Size);
}

Rect Camera::GetVisibleArea() const {
    return Rect::FromCenter(Owner().WorldPosition() + shaken, GetViewport().Size() / GetPixelsPerUnit());
}

Rect Camera::GetUncoveredArea() const {
    Rect seen = GetVisibleArea();
    Vec lower = Vec{CoveredMargins.Left, CoveredMargins.Bottom} / GetPixelsPerUnit();
    Vec both = CoveredMargins.GetTotalSize() / GetPixelsPerUnit();
    return {seen.X + lower.X, seen.Y + lower.Y, seen.W - both.X, seen.H - both.Y};
}

Transform Camera::GetWorldToScreen() const {
    float zoom = GetPixelsPerUnit();
    Vec eye = Owner().WorldPosition().ToVec() + shaken;
    return Transform::Create(GetViewport().Center() - eye.ScaledBy({zoom, -zoom}), {zoom, -zoom});
}
