#include "panels/rewards/UIDummy.h"

#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"

namespace {
constexpr float jumpHeight = 300;  // pixels

// Pixels to one side or the other.
float Scatter() { return MathExtension::Random(15.f, 85.f) * (MathExtension::RandomBool() ? 1 : -1); }
}  // namespace

void UIDummy::Loot(Point start, Object& end, std::function<void()> arrived) {
    Owner().SetWorldPosition(start);
    Run(Fly(end, std::move(arrived)), {}, Segment::Real);
}

void UIDummy::Hop(Point start, Object& end, float seconds, std::function<void()> arrived) {
    Owner().SetWorldPosition(start);
    Run(HopThere(end, seconds, std::move(arrived)), {}, Segment::Real);
}

Routine UIDummy::HopThere(Ref<Object> end, float seconds, std::function<void()> arrived) {
    constexpr float range = 100, height = 50;  // pixels
    Point aside = Owner().Position + Vec{MathExtension::Random(-range, range), MathExtension::Random(-range, range)};
    float hop = seconds * MathExtension::Random(.4f, .6f);
    co_await JumpTo(Owner(), aside, height, 1, {.Seconds = hop, .RealTime = true});
    co_await MoveToWorld(Owner(), end->WorldPosition(), {.Seconds = seconds - hop, .RealTime = true});
    arrived();
    Pool::Release(Owner());
}

Routine UIDummy::Fly(Ref<Object> end, std::function<void()> arrived) {
    Point start = Owner().Position;
    Point aside = start + Vec{Scatter(), Scatter()};
    co_await JumpTo(Owner(), aside, jumpHeight, 1, {.Seconds = .5f, .RealTime = true});
    co_await MoveTo(Owner(), start, {.Seconds = .4f, .RealTime = true});
    co_await MoveToWorld(Owner(), end->WorldPosition(),
                         {.Seconds = MathExtension::Random(.5f, 1.f), .Curve = Ease::InQuad, .RealTime = true});
    arrived();
    Pool::Release(Owner());
}

COMPONENT(UIDummy)
