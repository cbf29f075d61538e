// The areas around objects on the ground: yards, which are covered by a layer, and islands, which are free of it. The
// depth of a position is its distance from the edge of an area: positive inside, 0 on the edge, and negative outside.
//
// A yard can have several layers, such as a lawn and a smaller terrace. All rectangular layers are based on the same
// outline. Its sides lie on a common grid, so that the yards of neighbors fit together:
//
//     outline = a rectangle at `OutlineRadius` around the object
//     layer   = the outline, enlarged on all sides by RadiusAroundObjects - OutlineRadius
#include "engine/view/GroundYards.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/view/GroundNoise.h"

namespace {
constexpr float OutlineRadius = 2.7f;
constexpr Vec LargeObjectShape{1.4f, 1};  // large objects are wider than high

// The outline of a yard. The sides are numbers of grid lines.
struct YardOutline {
    int Left, Right, Bottom, Top;
};

YardOutline GetOutline(const GroundObject& object) {
    auto findNearestLine = [](float coordinate) { return int(std::round(coordinate / GroundShape::RectangleGrid)); };
    const Rect area = Rect::FromCenter(object.Position, LargeObjectShape * (2 * OutlineRadius));
    return {.Left = findNearestLine(area.X),
            .Right = findNearestLine(area.MaxX()),
            .Bottom = findNearestLine(area.Y),
            .Top = findNearestLine(area.MaxY())};
}

// Returns the distance from a large object. On an oval around the object, all positions have the same distance.
float GetOvalDistance(Vec offset) { return offset.ScaledBy({1 / LargeObjectShape.X, 1 / LargeObjectShape.Y}).Length(); }

// Returns the depth in a rectangle with round corners. `centers` is a smaller rectangle, whose corners are the centers
// of the round corners. All positions at the distance `cornerRadius` from `centers` are on the edge.
float GetDepthInRectangle(const Rect& rectangle, Point position) {
    constexpr float cornerRadius = .45f;
    const Rect centers = rectangle.Inset(cornerRadius);
    if (!centers.Contains(position)) return cornerRadius - Distance(position, centers.ClosestPoint(position));
    return std::min({position.X - rectangle.X, rectangle.MaxX() - position.X, position.Y - rectangle.Y,
                     rectangle.MaxY() - position.Y});
}

float GetDepthInRectangularYards(const GroundShape& shape, Point position, std::span<const GroundObject> objects) {
    float depth = FarOutside;
    for (const GroundObject& object : objects)
        if (object.IsLarge) depth = std::max(depth, GetDepthInRectangle(shape.GetRectangleAround(object), position));
    return depth;
}

float GetDepthInOvalYards(const GroundShape& shape, Point position, std::span<const GroundObject> objects) {
    constexpr float smoothness = 1.5f;  // neighboring ovals flow into each other
    float depth = FarOutside;
    for (const GroundObject& object : objects) {
        if (!object.IsLarge) continue;
        const float depthInYard = shape.RadiusAroundObjects - GetOvalDistance(position - object.Position);
        depth = GetSmoothMax(depth, depthInYard, smoothness);
    }
    return depth;
}
}  // namespace

// Like std::max(), but rounds the corner where both values are equal. There, the result is a quarter of `smoothness`
// higher.
float GetSmoothMax(float a, float b, float smoothness) {
    const float closeness = std::max(0.f, smoothness - std::fabs(a - b));
    return std::max(a, b) + closeness * closeness / (4 * smoothness);
}

float GetDepthInYards(const GroundShape& shape, Point position, std::span<const GroundObject> objects) {
    return shape.HasRectangles ? GetDepthInRectangularYards(shape, position, objects)
                               : GetDepthInOvalYards(shape, position, objects);
}

float GetDistanceFromLine(Point position, Point start, Point end) {
    const Vec line = end - start, offset = position - start;
    const float fraction = (offset.X * line.X + offset.Y * line.Y) / (line.X * line.X + line.Y * line.Y);
    return (offset - line * std::clamp(fraction, 0.f, 1.f)).Length();
}

namespace {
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

namespace {
constexpr float LargeIslandScale = 1.7f;
}

// All layers of a river, such as its bank and its water, get wider by the same length.
float GetWideningAtIslands(const GroundShape& river, Point position, std::span<const GroundObject> objects) {
    constexpr float islandRadius = .9f, transition = 2.2f;  // world units
    constexpr float maxBankDistance = .6f;                  // farther away from the river, objects do not change it
    float widening = 0;
    for (const GroundObject& object : objects) {
        const Vec offset = position - object.Position;
        const float scale = object.IsLarge ? LargeIslandScale : 1;
        const float distance = (object.IsLarge ? GetOvalDistance(offset) : offset.Length()) / scale;
        if (distance >= islandRadius + transition) continue;
        const float halfIslandWidth = islandRadius * scale * (object.IsLarge ? LargeObjectShape.X : 1);
        const float distanceFromRiver = river.GetDistanceFromStripe(object.Position);
        const float shareInRiver = std::clamp(halfIslandWidth + maxBankDistance - distanceFromRiver, 0.f, 1.f);
        const float closeness = std::clamp((islandRadius + transition - distance) / transition, 0.f, 1.f);
        widening = std::max(widening, halfIslandWidth * shareInRiver * SmoothStep(closeness));
    }
    return widening;
}

float GetDepthOutsideIslands(const GroundShape& shape, Point position, std::span<const GroundObject> objects) {
    float depth = -FarOutside;
    for (const GroundObject& object : objects) {
        const Vec offset = position - object.Position;
        const float distance = object.IsLarge ? GetOvalDistance(offset) : offset.Length();
        const float islandRadius = object.IsLarge ? shape.IslandRadius * LargeIslandScale : shape.IslandRadius;
        depth = std::min(depth, distance - islandRadius);
    }
    return depth;
}

Rect GroundShape::GetRectangleAround(const GroundObject& object) const {
    constexpr float overlap = 1;  // with the yard of a neighbor, so that no border is visible between them
    const YardOutline outline = GetOutline(object);
    const float margin = RadiusAroundObjects - OutlineRadius;
    constexpr float halfGap = .6f;  // between two yards that are not in a row
    auto getMargin = [&](bool hasYard, bool hasGap) {
        if (hasYard) return overlap;
        return hasGap ? margin - halfGap : margin;
    };
    const float left = outline.Left * RectangleGrid - getMargin(object.HasYardOnLeft, object.HasGapOnLeft);
    const float right = outline.Right * RectangleGrid + getMargin(object.HasYardOnRight, object.HasGapOnRight);
    const float bottom = outline.Bottom * RectangleGrid - getMargin(false, object.HasGapBelow);
    const float top = outline.Top * RectangleGrid + getMargin(false, object.HasGapAbove);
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

namespace {
// `right` begins where `left` ends. In a row, they form one yard; otherwise, a gap separates them.
void ConnectOrSeparate(GroundObject& left, GroundObject& right) {
    const YardOutline leftYard = GetOutline(left), rightYard = GetOutline(right);
    const bool areInRow = leftYard.Bottom == rightYard.Bottom && leftYard.Top == rightYard.Top;
    const bool areTouching = leftYard.Bottom <= rightYard.Top && rightYard.Bottom <= leftYard.Top;
    if (areInRow) left.HasYardOnRight = right.HasYardOnLeft = true;
    else if (areTouching) left.HasGapOnRight = right.HasGapOnLeft = true;
}

// `upper` begins where `lower` ends.
void Separate(GroundObject& lower, GroundObject& upper) {
    const YardOutline lowerYard = GetOutline(lower), upperYard = GetOutline(upper);
    const bool areTouching = lowerYard.Left < upperYard.Right && upperYard.Left < lowerYard.Right;
    if (areTouching) lower.HasGapAbove = upper.HasGapBelow = true;
}
}  // namespace

void FindNeighborsOfYards(std::span<GroundObject> objects) {
    for (GroundObject& first : objects)
        for (GroundObject& second : objects) {
            if (!first.IsLarge || !second.IsLarge) continue;
            const YardOutline firstYard = GetOutline(first), secondYard = GetOutline(second);
            if (firstYard.Right == secondYard.Left) ConnectOrSeparate(first, second);
            if (firstYard.Top == secondYard.Bottom) Separate(first, second);
        }
}
