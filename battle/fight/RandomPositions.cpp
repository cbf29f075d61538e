#include "battle/fight/RandomPositions.h"

#include <algorithm>

#include "battle/fight/Directions.h"
#include "battle/fight/Layers.h"
#include "framework/Draws.h"

namespace {
constexpr int mostTries = 1000;

Point GetRandomPositionAround(Point center, float radius) { return center + GetRandomDirection() * radius; }

std::vector<Point> EvenlyAround(Point middle, float radius, int count) {
    std::vector<Point> places;
    float first = MathExtension::Random(0.f, 360.f);
    for (int i = 0; i < count; i++)
        places.push_back(middle + Direction::FromDegrees(first + 360 * float(i) / float(count)) * radius);
    return places;
}
}  // namespace

Point GetRandomPositionAround(Point center, Vec distanceRange) {
    return GetRandomPositionAround(center, MathExtension::Random(distanceRange));
}

Point GetFreePositionAround(Point center, float radius) {
    Point place;
    for (int tries = 0; tries < mostTries; tries++) {
        place = GetRandomPositionAround(center, radius);
        if (!Physics::IsBlocked(place, Obstacles)) break;
    }
    return place;
}

Point GetFreePositionAround(Point center, Vec distanceRange) {
    return GetFreePositionAround(center, MathExtension::Random(distanceRange));
}

std::vector<Point> GetRandomPositionWithoutOverlapping(Point center, float radius, float minDistance, int count) {
    std::vector<Point> places;
    for (int tries = 0; int(places.size()) < count; tries++) {
        if (tries == mostTries) return EvenlyAround(center, radius, count);
        Point place = GetRandomPositionAround(center, radius);
        bool isFree = std::ranges::all_of(places, [&](Point other) { return Distance(place, other) > minDistance; });
        if (isFree) places.push_back(place);
    }
    return places;
}
