#include "panels/rewards/UIDummy.h"

#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"

namespace {
constexpr float jumpHeight = 300;  // pixels

// Returns a random horizontal or vertical offset, in pixels.
float GetRandomOffset() { return MathExtension::Random(15.f, 85.f) * (MathExtension::RandomBool() ? 1 : -1); }
}  // namespace

void UIDummy::Loot(Point origin, Object& target, std::function<void()> onArrival) {
    Owner().SetWorldPosition(origin);
    Run(FlyTo(target, std::move(onArrival)), {}, Segment::Real);
}

void UIDummy::HopAndFly(Point origin, Object& target, float duration, std::function<void()> onArrival) {
    Owner().SetWorldPosition(origin);
    Run(HopAndFlyTo(target, duration, std::move(onArrival)), {}, Segment::Real);
}

Routine UIDummy::HopAndFlyTo(Ref<Object> target, float duration, std::function<void()> onArrival) {
    constexpr float range = 100, height = 50;  // pixels
    Point jumpTarget =
        Owner().Position + Vec{MathExtension::Random(-range, range), MathExtension::Random(-range, range)};
    float jumpDuration = duration * MathExtension::Random(.4f, .6f);
    co_await JumpTo(Owner(), jumpTarget, height, 1, {.Seconds = jumpDuration, .RealTime = true});
    co_await MoveToWorld(Owner(), target->WorldPosition(), {.Seconds = duration - jumpDuration, .RealTime = true});
    onArrival();
    Pool::Release(Owner());
}

Routine UIDummy::FlyTo(Ref<Object> target, std::function<void()> onArrival) {
    Point start = Owner().Position;
    Point jumpTarget = start + Vec{GetRandomOffset(), GetRandomOffset()};
    co_await JumpTo(Owner(), jumpTarget, jumpHeight, 1, {.Seconds = .5f, .RealTime = true});
    co_await MoveTo(Owner(), start, {.Seconds = .4f, .RealTime = true});
    co_await MoveToWorld(Owner(), target->WorldPosition(),
                         {.Seconds = MathExtension::Random(.5f, 1.f), .Curve = Ease::InQuad, .RealTime = true});
    onArrival();
    Pool::Release(Owner());
}

COMPONENT(UIDummy)
