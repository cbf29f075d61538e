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

float GetDepthOutsideIslands(const GroundShape& shape, Point position, std::span<const GroundObject> objects) {
    constexpr float largeIslandScale = 1.7f;
    float depth = -FarOutside;
    for (const GroundObject& object : objects) {
        const Vec offset = position - object.Position;
        const float distance = object.IsLarge ? GetOvalDistance(offset) : offset.Length();
        const float islandRadius = object.IsLarge ? shape.IslandRadius * largeIslandScale : shape.IslandRadius;
        depth = std::min(depth, distance - islandRadius);
    }
    return depth;
}

Rect GroundShape::GetRectangleAround(const GroundObject& object) const {
    constexpr float overlap = 1;  // with the yard of a neighbor, so that no border is visible between them
    const YardOutline outline = GetOutline(object);
    const float margin = RadiusAroundObjects - OutlineRadius;
    const float left = outline.Left * RectangleGrid - (object.HasYardOnLeft ? overlap : margin);
    const float right = outline.Right * RectangleGrid + (object.HasYardOnRight ? overlap : margin);
    const float bottom = outline.Bottom * RectangleGrid - margin, top = outline.Top * RectangleGrid + margin;
    return {left, bottom, right - left, top - bottom};
}

void FindNeighborsOfYards(std::span<GroundObject> objects) {
    for (GroundObject& left : objects)
        for (GroundObject& right : objects) {
            if (!left.IsLarge || !right.IsLarge) continue;
            const YardOutline leftYard = GetOutline(left), rightYard = GetOutline(right);
            const bool areInRow = leftYard.Bottom == rightYard.Bottom && leftYard.Top == rightYard.Top;
            const bool areNeighbors = areInRow && leftYard.Right == rightYard.Left;
            if (!areNeighbors) continue;
            left.HasYardOnRight = true;
            right.HasYardOnLeft = true;
        }
}
