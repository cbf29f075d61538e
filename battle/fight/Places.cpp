#include "battle/fight/Places.h"

#include <algorithm>

#include "battle/fight/Layers.h"
#include "battle/fight/Ways.h"
#include "framework/Draws.h"

namespace {
constexpr int mostTries = 1000;

Point AnyPlaceAround(Point middle, float radius) { return middle + AnyWay() * radius; }

std::vector<Point> EvenlyAround(Point middle, float radius, int count) {
    std::vector<Point> places;
    float first = MathExtension::Random(0.f, 360.f);
    for (int i = 0; i < count; i++)
        places.push_back(middle + Direction::FromDegrees(first + 360 * float(i) / float(count)) * radius);
    return places;
}
}  // namespace

Point AnyPlaceAround(Point middle, Vec distance) { return AnyPlaceAround(middle, MathExtension::Random(distance)); }

Point FreePlaceAround(Point middle, float radius) {
    Point place;
    for (int tries = 0; tries < mostTries; tries++) {
        place = AnyPlaceAround(middle, radius);
        if (!Physics::IsBlocked(place, Obstacles)) break;
    }
    return place;
}

Point FreePlaceAround(Point middle, Vec distance) { return FreePlaceAround(middle, MathExtension::Random(distance)); }

std::vector<Point> GetRandomPositionWithoutOverlapping(Point middle, float radius, float apart, int count) {
    std::vector<Point> places;
    for (int tries = 0; int(places.size()) < count; tries++) {
        if (tries == mostTries) return EvenlyAround(middle, radius, count);
        Point place = AnyPlaceAround(middle, radius);
        bool isFree = std::ranges::all_of(places, [&](Point other) { return Distance(place, other) > apart; });
        if (isFree) places.push_back(place);
    }
    return places;
}
