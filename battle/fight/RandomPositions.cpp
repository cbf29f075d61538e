#include "battle/fight/RandomPositions.h"

#include <algorithm>

#include "battle/fight/Directions.h"
#include "battle/fight/Layers.h"
#include "framework/Draws.h"

namespace {
constexpr int maxAttempts = 1000;

Point GetRandomPositionAround(Point center, float radius) { return center + GetRandomDirection() * radius; }

std::vector<Point> GetEvenlySpacedPositions(Point center, float radius, int count) {
    std::vector<Point> positions;
    float startAngle = MathExtension::Random(0.f, 360.f);
    for (int i = 0; i < count; i++)
        positions.push_back(center + Direction::FromDegrees(startAngle + 360 * float(i) / float(count)) * radius);
    return positions;
}

// Returns fewer than `count` positions if there is not enough room.
std::vector<Point> FindSeparatePositions(Point center, float radius, float minDistance, int count) {
    std::vector<Point> positions;
    for (int attempt = 0; attempt < maxAttempts && int(positions.size()) < count; attempt++) {
        Point candidate = GetRandomPositionAround(center, radius);
        bool isFree =
            std::ranges::all_of(positions, [&](Point other) { return Distance(candidate, other) > minDistance; });
        if (isFree) positions.push_back(candidate);
    }
    return positions;
}
}  // namespace

Point GetRandomPositionAround(Point center, Vec minMaxDistance) {
    return GetRandomPositionAround(center, MathExtension::Random(minMaxDistance));
}

Point GetFreePositionAround(Point center, float radius) {
    for (int attempt = 1; attempt < maxAttempts; attempt++) {
        Point position = GetRandomPositionAround(center, radius);
        if (!Physics::HasColliderAt(position, Obstacles)) return position;
    }
    return GetRandomPositionAround(center, radius);
}

Point GetFreePositionAround(Point center, Vec minMaxDistance) {
    return GetFreePositionAround(center, MathExtension::Random(minMaxDistance));
}

std::vector<Point> GetRandomPositionWithoutOverlapping(Point center, float radius, float minSpacing,
                                                       int positionCount) {
    std::vector<Point> positions = FindSeparatePositions(center, radius, minSpacing, positionCount);
    bool hasEnoughRoom = int(positions.size()) >= positionCount;
    return hasEnoughRoom ? positions : GetEvenlySpacedPositions(center, radius, positionCount);
}
