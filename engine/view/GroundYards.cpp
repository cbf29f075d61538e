// The areas around objects on the ground: yards, which are covered by a layer, and islands, which are free of it. The
// depth of a position is its distance from the edge of an area: positive inside, 0 on the edge, and negative outside.
//
// A yard can have several layers, such as a lawn and a smaller terrace. All of them are based on the same outline:
//
//     outline = a rectangle at `OutlineRadius` around the object, whose sides lie on a common grid
//     layer   = the outline, enlarged on all sides by RadiusAroundObjects - OutlineRadius
#include "engine/view/GroundYards.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/view/GroundNoise.h"

namespace {
constexpr Vec LargeObjectShape{1.4f, 1};  // large objects are wider than high

// Compresses a vector so that an oval around a large object becomes a circle.
Vec FromOvalToCircle(Vec vec) { return vec.ScaledBy({1 / LargeObjectShape.X, 1 / LargeObjectShape.Y}); }

// The rectangle has round corners. Beside a corner, its round edge is the nearest one, and everywhere else a straight
// side.
float GetDepthInRectangle(const Rect& rectangle, Point position) {
    constexpr float cornerRadius = .45f;
    const Vec offset = position - rectangle.Center(), halfSize = rectangle.Size() / 2;
    // How far the position is beyond the centers of the round corners, in both directions.
    const Vec beyond{std::fabs(offset.X) - halfSize.X + cornerRadius, std::fabs(offset.Y) - halfSize.Y + cornerRadius};
    const float distanceFromCenters = Vec{std::max(beyond.X, 0.f), std::max(beyond.Y, 0.f)}.Length();
    return cornerRadius - distanceFromCenters - std::min(std::max(beyond.X, beyond.Y), 0.f);
}

// All rectangular layers of a yard are based on the same outline, and each keeps the same distance from it on all
// sides.
constexpr float OutlineRadius = 2.7f;

Rect GetYardOutline(Point object) {
    auto snapToGrid = [](float coordinate) {
        return std::round(coordinate / GroundShape::RectangleGrid) * GroundShape::RectangleGrid;
    };
    const Rect area = Rect::FromCenter(object, LargeObjectShape * (2 * OutlineRadius));
    const float left = snapToGrid(area.X), bottom = snapToGrid(area.Y);
    return {left, bottom, snapToGrid(area.MaxX()) - left, snapToGrid(area.MaxY()) - bottom};
}
}  // namespace

// Like std::max(), but rounds the corner where both values are equal. There, the result is a quarter of `smoothness`
// higher.
float GetSmoothMax(float a, float b, float smoothness) {
    const float closeness = std::max(0.f, smoothness - std::fabs(a - b));
    return std::max(a, b) + closeness * closeness / (4 * smoothness);
}

float GetDepthInYards(const GroundShape& shape, Point position, std::span<const GroundObject> objects) {
    constexpr float smoothness = 1.5f;  // neighboring ovals flow into each other
    float depth = FarOutside;
    for (const GroundObject& object : objects) {
        if (!object.IsLarge) continue;
        if (shape.HasRectangles) {
            depth = std::max(depth, GetDepthInRectangle(shape.GetRectangleAround(object), position));
        } else {
            const Vec offset = FromOvalToCircle(position - object.Position);
            depth = GetSmoothMax(depth, shape.RadiusAroundObjects - offset.Length(), smoothness);
        }
    }
    return depth;
}

namespace {
float GetDistanceFromLine(Point position, Point start, Point end) {
    const Vec line = end - start, offset = position - start;
    const float fraction = (offset.X * line.X + offset.Y * line.Y) / (line.X * line.X + line.Y * line.Y);
    return (offset - line * std::clamp(fraction, 0.f, 1.f)).Length();
}

// Returns the depth in straight paths between the objects.
float GetDepthInStraightPaths(float width, Point position, std::span<const GroundObject> objects) {
    constexpr float smoothness = 1;  // rounds the corners between two paths
    float depth = FarOutside;
    for (const GroundObject& object : objects)
        for (Point end : object.PathEnds) {
            const float distance = GetDistanceFromLine(position, object.Position, end);
            depth = GetSmoothMax(depth, width / 2 - distance, smoothness);
        }
    return depth;
}
}  // namespace

// Paths are straight lines on a bent ground, so they have smooth curves.
float GetDepthInPaths(const GroundShape& shape, Point position, std::span<const GroundObject> objects) {
    constexpr float maxBend = 1.6f, curveLength = 5;  // world units
    constexpr float minDepth = -2 * maxBend - 2;      // below, no curve comes near, and the exact depth does not matter
    constexpr int seedX = 33, seedY = 34;
    const float straightDepth = GetDepthInStraightPaths(shape.PathWidth, position, objects);
    if (straightDepth < minDepth) return straightDepth;
    auto getBend = [&](int seed) {
        const float bend = GroundNoise::GetSmoothValue(position.X / curveLength, position.Y / curveLength, seed);
        return maxBend * (2 * bend - 1);
    };
    return GetDepthInStraightPaths(shape.PathWidth, position + Vec{getBend(seedX), getBend(seedY)}, objects);
}

float GetDepthOutsideIslands(const GroundShape& shape, Point position, std::span<const GroundObject> objects) {
    constexpr float largeIslandScale = 1.7f;
    float depth = -FarOutside;
    for (const GroundObject& object : objects) {
        const Vec offset = position - object.Position;
        const float depthOutsideIsland = object.IsLarge
                                             ? FromOvalToCircle(offset).Length() - shape.IslandRadius * largeIslandScale
                                             : offset.Length() - shape.IslandRadius;
        depth = std::min(depth, depthOutsideIsland);
    }
    return depth;
}

Rect GroundShape::GetRectangleAround(const GroundObject& object) const {
    constexpr float overlap = 1;  // with the yard of a neighbor, so that no border is visible between them
    const Rect outline = GetYardOutline(object.Position);
    const float margin = RadiusAroundObjects - OutlineRadius;
    const float left = outline.X - (object.HasYardOnLeft ? overlap : margin);
    const float right = outline.MaxX() + (object.HasYardOnRight ? overlap : margin);
    const float bottom = outline.Y - margin, top = outline.MaxY() + margin;
    return {left, bottom, right - left, top - bottom};
}

// A path leads from an object to another if no third one is in the circle between them. So all objects are connected,
// and paths never cross.
void FindPathsBetweenObjects(std::span<GroundObject> objects) {
    auto isFree = [&](Point start, Point end) {
        const Point center = Lerp(start, end, .5f);
        const float radius = (end - start).Length() / 2;
        return std::ranges::none_of(objects, [&](const GroundObject& object) {
            const bool isBetween = (object.Position - center).Length() < radius;
            return object.IsLarge && isBetween && object.Position != start && object.Position != end;
        });
    };
    for (GroundObject& start : objects)
        for (const GroundObject& end : objects) {
            const bool isFirst =
                std::pair(start.Position.X, start.Position.Y) < std::pair(end.Position.X, end.Position.Y);
            if (!isFirst || !start.IsLarge || !end.IsLarge) continue;
            const bool isNear = (end.Position - start.Position).Length() < MaxPathLength;
            if (isNear && isFree(start.Position, end.Position)) start.PathEnds.push_back(end.Position);
        }
}

void FindNeighborsOfYards(std::span<GroundObject> objects) {
    for (GroundObject& left : objects)
        for (GroundObject& right : objects) {
            if (!left.IsLarge || !right.IsLarge) continue;
            const Rect leftYard = GetYardOutline(left.Position), rightYard = GetYardOutline(right.Position);
            // The sides lie on a common grid, so the sides of neighbors are exactly equal.
            const bool areInRow = leftYard.Y == rightYard.Y && leftYard.H == rightYard.H;
            if (areInRow && leftYard.MaxX() == rightYard.X) left.HasYardOnRight = right.HasYardOnLeft = true;
        }
}
