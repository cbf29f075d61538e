#include "engine/view/Camera.h"

#include "engine/base/Time.h"
#include "engine/pictures/Draw.h"
#include "engine/sound/Sound.h"

COMPONENT(Camera)

namespace {
Ref<Camera> current;
}

Camera* Camera::S() { return current; }
void Camera::OnEnable() { current = this; }
void Camera::OnDisable() { Sound::Listen({}); }

void Camera::Follow(Object& who) {
    followed = &who;
    Owner().SetWorldPosition(PlaceFor(who.WorldPosition()));
}

Hold Camera::LookAt(Object& who) {
    lookedAt = &who;
    return Hold([camera = Ref<Camera>(this), who = &who] {
        if (camera && camera->lookedAt.Get() == who) camera->lookedAt = nullptr;
    });
}

void Camera::LateUpdate() {
    constexpr float eagerness = 8;  // the share of its way that it goes in a second, if it went on as it begins
    Object* goal = lookedAt ? lookedAt.Get() : followed.Get();
    if (goal && !flying) {
        float part = 1 - std::exp(-eagerness * Time::Delta());
        Owner().SetWorldPosition(Lerp(Owner().WorldPosition(), PlaceFor(goal->WorldPosition()), part));
    }
    Sound::Listen(Seen());
}

Routine Camera::Visiting(Point where, float go, float back, float stay) {
    Hold flight = flying.Take();
    co_await MoveToWorld(Owner(), PlaceFor(where), {.Seconds = go, .Curve = Ease::Linear});
    co_await Seconds(stay);
    if (!followed) co_return;
    co_await MoveToWorld(Owner(), PlaceFor(followed->WorldPosition()), {.Seconds = back, .Curve = Ease::Linear});
}

// Where it has to be to show somebody as it should.
Point Camera::PlaceFor(Point who) const {
    constexpr float beyond = 3;   // so much is seen behind an edge: who stands there has room around him
    constexpr float inner = .8f;  // of the picture: nobody stands outside, also where a field just fits into it
    Rect clear = Clear();
    Point middle = who;  // of what is free
    if (!Field.IsEmpty()) {
        auto way = [](float field, float clear) { return field <= clear ? 0 : field + 2 * beyond - clear; };
        middle = Rect::Around(Field.Center(), {way(Field.W, clear.W), way(Field.H, clear.H)}).Nearest(who);
    }
    Point place = middle + (Seen().Center() - clear.Center());
    return Rect::Around(who, Seen().Size() * inner).Nearest(place);
}

Tween Camera::SizeTo(float size, Motion m) {
    return Animate(Owner(), m, [this, from = Size, size](float t) { Size = Lerp(from, size, t); });
}

void Camera::Tremble(float units, float seconds) {
    Animate(Owner(), {.Seconds = seconds, .Curve = Ease::Linear}, [this, units](float t) {
        shaken = Vec{std::sin(t * 40), std::sin(t * 55 + 1)} * (units * (1 - t));
    });
}

Rect Camera::Window() const {
    constexpr float widest = 2;
    Vec screen = Draw::ScreenSize();
    return Rect::Around(Point() + screen / 2, {Fair ? std::min(screen.X, screen.Y * widest) : screen.X, screen.Y});
}

float Camera::PixelsPerWorldUnit() const {
    Vec window = Window().Size();
    return (Fair ? std::max(window.X, window.Y) : window.Y) / (2 * Size);
}

Rect Camera::Seen() const {
    return Rect::Around(Owner().WorldPosition() + shaken, Window().Size() / PixelsPerWorldUnit());
}

Rect Camera::Clear() const {
    Rect seen = Seen();
    Vec lower = Vec{Covered.Left, Covered.Bottom} / PixelsPerWorldUnit();
    Vec both = Covered.Size() / PixelsPerWorldUnit();
    return {seen.X + lower.X, seen.Y + lower.Y, seen.W - both.X, seen.H - both.Y};
}

Space Camera::OnScreen() const {
    float zoom = PixelsPerWorldUnit();
    Vec eye = Owner().WorldPosition().FromOrigin() + shaken;
    return Space::At(Window().Center() - eye.Times({zoom, -zoom}), {zoom, -zoom});
}
