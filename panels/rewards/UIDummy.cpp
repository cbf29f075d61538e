#include "panels/rewards/UIDummy.h"

#include "engine/screen/Screen.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"

namespace {
// Returns a random horizontal or vertical offset, in pixels.
float GetRandomOffset() { return MathExtension::Random(15.f, 85.f) * (MathExtension::RandomBool() ? 1 : -1); }

// Returns the offset of a jump. Mirrors it if the icon would otherwise leave the screen on the left or right.
Vec KeepOnScreen(const Object& icon, Vec offset) {
    constexpr float margin = 60;  // pixels; half the width of an icon, and some space
    const float maxDistance = Screen::Size().X / 2 - margin;
    const float destination = icon.WorldPosition().X * PixelsPerUnit + offset.X;
    return std::abs(destination) > maxDistance ? Vec{-offset.X, offset.Y} : offset;
}

Tween JumpOnce(Object& icon, Point target, float height, float duration) {
    return JumpTo(icon, target, height, /*jumps=*/1, {.Seconds = duration, .RealTime = true});
}
}  // namespace

void UIDummy::FlyToTarget(Point origin, Object& target, std::function<void()> onArrival) {
    Owner().SetWorldPosition(origin);
    Run(BounceAndFlyTo(target, std::move(onArrival)), Segment::Real);
}

void UIDummy::FlyToTargetWithin(float duration, Point origin, Object& target, std::function<void()> onArrival) {
    Owner().SetWorldPosition(origin);
    Run(JumpAndFlyTo(target, duration, std::move(onArrival)), Segment::Real);
}

Routine UIDummy::JumpAndFlyTo(Ref<Object> target, float duration, std::function<void()> onArrival) {
    constexpr float maxOffset = 100, jumpHeight = 50;  // pixels
    const Vec randomOffset{MathExtension::Random(-maxOffset, maxOffset), MathExtension::Random(-maxOffset, maxOffset)};
    const float jumpDuration = duration * MathExtension::Random(.4f, .6f);
    const float flightDuration = duration - jumpDuration;
    co_await JumpOnce(Owner(), Owner().Position + KeepOnScreen(Owner(), randomOffset), jumpHeight, jumpDuration);
    if (target) {
        co_await MoveToWorld(Owner(), target->WorldPosition(), {.Seconds = flightDuration, .RealTime = true});
        onArrival();
    }
    Pool::Release(Owner());
}

Routine UIDummy::BounceAndFlyTo(Ref<Object> target, std::function<void()> onArrival) {
    constexpr float jumpHeight = 300;                          // pixels
    constexpr float jumpDuration = .5f, returnDuration = .4f;  // seconds
    const Point start = Owner().Position;
    const Vec randomOffset{GetRandomOffset(), GetRandomOffset()};
    co_await JumpOnce(Owner(), start + KeepOnScreen(Owner(), randomOffset), jumpHeight, jumpDuration);
    co_await MoveTo(Owner(), start, {.Seconds = returnDuration, .RealTime = true});
    const float flightDuration = MathExtension::Random(.5f, 1.f);
    if (target) {
        co_await MoveToWorld(Owner(), target->WorldPosition(),
                             {.Seconds = flightDuration, .Curve = Ease::InQuad, .RealTime = true});
        onArrival();
    }
    Pool::Release(Owner());
}

COMPONENT(UIDummy);
