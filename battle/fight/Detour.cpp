#include "battle/fight/Detour.h"

#include <algorithm>

#include "battle/fight/Layers.h"
#include "engine/base/Time.h"

namespace {
constexpr float ahead = .25f;
constexpr float grazes = .02f;  // so deep in an obstacle he still slides along it
constexpr float bend = 45, farthest = 135;
constexpr float looksEvery = .5f;  // units of his way, or seconds

std::vector<Collider*> Before(Point from, Direction way, float radius) {
    return Physics::FindColliders(Shape::Circle(from + way * ahead, radius - grazes), Obstacles);
}

// By the side that its middle does not lie on.
float ShorterSide(Point from, Direction way, const Collider& obstacle) {
    Vec left{-way.Y(), way.X()};
    return Dot(left, obstacle.Owner().WorldPosition() - from) > 0 ? -1 : 1;
}
}  // namespace

bool Detour::IsInTheOpen(Point from, float radius) {
    bool isFresh = Time::Now() < lookedAt + looksEvery && Distance(from, lookedFrom) < looksEvery;
    if (isFresh) return isOpen;
    lookedAt = Time::Now();
    lookedFrom = from;
    isOpen = Physics::FindColliders(Shape::Circle(from, radius + ahead + looksEvery), Obstacles).empty();
    return isOpen;
}

Direction Detour::Around(Point from, Direction way, float radius) {
    bool wasFree = turn == 0;
    turn = std::max(0.f, turn - bend);  // back towards the goal, as soon as the edge allows it
    if (IsInTheOpen(from, radius)) return way.Rotated(side * turn);
    for (; turn <= farthest; turn += bend) {
        auto found = Before(from, way.Rotated(side * turn), radius);
        if (found.empty()) return way.Rotated(side * turn);
        if (wasFree && turn == 0) side = ShorterSide(from, way, *found.front());
    }
    side = -side;
    turn = bend;
    return way.Rotated(side * turn);
}
