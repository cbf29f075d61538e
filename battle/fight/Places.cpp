#include "battle/fight/Places.h"

#include "battle/fight/Layers.h"
#include "framework/Draws.h"

Point FreePlaceAround(Point middle, float radius) {
    Point place;
    for (int tries = 0; tries < 1000; tries++) {
        place = middle + Direction::FromDegrees(MathExtension::Random(0.f, 360.f)) * radius;
        if (!Physics::IsBlocked(place, Obstacles)) break;
    }
    return place;
}

Point FreePlaceAround(Point middle, Vec distance) { return FreePlaceAround(middle, MathExtension::Random(distance)); }
