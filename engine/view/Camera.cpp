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

void Camera::Follow(Object& who, Vec weight, Vec offset) { Targets.push_back({&who, weight, offset}); }

void Camera::Jump() { Owner().SetWorldPosition(Kept(Goal())); }

void Camera::LateUpdate() {
    Approach();
    Sound::Listen(Seen());
}

void Camera::Approach() {
    std::erase_if(Targets, [](Target& t) { return !t.Who; });
    if (Targets.empty() || Loose) return;
    if (Glide == 0 || !std::exchange(arrived, true)) return Jump();
    float part = 1 - std::exp(-Glide * Time::Delta());
    Owner().SetWorldPosition(Kept(Lerp(Owner().WorldPosition(), Goal(), part)));
}

Routine Camera::Visiting(Ref<Object> who, float go, float back, float stay) {
    Hold loose = Loose.Take();
    co_await MoveToWorld(Owner(), who->WorldPosition(), {.Seconds = go, .Curve = Ease::Linear});
    co_await Seconds(stay);
    co_await MoveToWorld(Owner(), Kept(Goal()), {.Seconds = back, .Curve = Ease::Linear});
}

// The middle of all targets, each with its weight.
Point Camera::Goal() const {
    Vec sum, weights;
    for (const Target& t : Targets) {
        Vec at = (t.Who->WorldPosition() + t.Offset).FromOrigin();
        sum += at.Times(t.Weight);
        weights += t.Weight;
    }
    Point here = Owner().WorldPosition();
    return {weights.X > 0 ? sum.X / weights.X : here.X, weights.Y > 0 ? sum.Y / weights.Y : here.Y};
}

Point Camera::Kept(Point middle) const {
    if (Bounds.IsEmpty()) return middle;
    Vec room = (Bounds.Size() - Seen().Size()) / 2;
    auto keep = [](float at, float center, float room) {
        return room <= 0 ? center : std::clamp(at, center - room, center + room);
    };
    Point center = Bounds.Center();
    return {keep(middle.X, center.X, room.X), keep(middle.Y, center.Y, room.Y)};
}

Tween Camera::SizeTo(float size, Motion m) {
    return Animate(Owner(), m, [this, from = Size, size](float t) { Size = Lerp(from, size, t); });
}

void Camera::Tremble(float units, float seconds) {
    Animate(Owner(), {.Seconds = seconds, .Curve = Ease::Linear}, [this, units](float t) {
        shaken = Vec{std::sin(t * 40), std::sin(t * 55 + 1)} * (units * (1 - t));
    });
}

float Camera::HalfHeight() const {
    Vec screen = Draw::ScreenSize();
    float wider = screen.X / screen.Y;
    return Fair && wider > 1 ? Size / wider : Size;
}

Rect Camera::Seen() const {
    Vec screen = Draw::ScreenSize();
    return Rect::Around(Owner().WorldPosition() + shaken, screen * (2 * HalfHeight() / screen.Y));
}

Space Camera::OnScreen() const {
    Vec screen = Draw::ScreenSize();
    float zoom = screen.Y / (2 * HalfHeight());
    Vec eye = Owner().WorldPosition().FromOrigin() + shaken;
    return Space::At(Point{} + screen / 2 - eye.Times({zoom, -zoom}), {zoom, -zoom});
}
