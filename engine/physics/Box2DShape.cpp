/*
 * Picks the Box2D class by corner count: one corner becomes a circle, two a line with rounded
 * thickness, and any other count is read as a rectangle with four corners.
 */
#include "engine/physics/Box2DShape.h"

#include <box2d/b2_circle_shape.h>
#include <box2d/b2_edge_shape.h>
#include <box2d/b2_polygon_shape.h>

#include <algorithm>

namespace {
b2Vec2 ToBox2D(Point point) { return {point.X, point.Y}; }

std::unique_ptr<b2Shape> CreateBox2DCircleAtOrigin(float radius) {
    auto circle = std::make_unique<b2CircleShape>();
    circle->m_radius = radius;
    return circle;
}

std::unique_ptr<b2Shape> CreateBox2DLine(Point start, Point end, float radius) {
    auto line = std::make_unique<b2EdgeShape>();
    line->SetTwoSided(ToBox2D(start), ToBox2D(end));
    // Replaces Box2D's thin default skin, so the line collides as a capsule; Crowd subtracts this
    // radius when it measures gaps.
    line->m_radius = radius;
    return line;
}

// Returns nullptr for a rectangle that is too thin for Box2D.
std::unique_ptr<b2Shape> CreateBox2DRectangle(const std::array<Point, 4>& corners) {
    constexpr float minSideLength = .01f;
    const float width = Distance(corners[0], corners[1]);
    const float height = Distance(corners[1], corners[2]);
    // Two adjacent sides suffice, as opposite ones are equal: 2 by .005 gives nullptr, and
    // Crowd::SetShape() then leaves the member without a proxy.
    if (width < minSideLength || height < minSideLength) return nullptr;
    b2Vec2 box2DCorners[4];
    std::ranges::transform(corners, box2DCorners, ToBox2D);
    auto rectangle = std::make_unique<b2PolygonShape>();
    // Set() builds a convex hull, so the corners may run in either direction.
    rectangle->Set(box2DCorners, 4);
    return rectangle;
}
}  // namespace

std::unique_ptr<b2Shape> CreateBox2DShape(const Shape& shape) {
    const bool isCircle = shape.CornerCount == 1;
    const bool isLine = shape.CornerCount == 2;
    if (isCircle) return CreateBox2DCircleAtOrigin(shape.Radius);
    if (isLine) return CreateBox2DLine(shape.Corners[0], shape.Corners[1], shape.Radius);
    return CreateBox2DRectangle(shape.Corners);
}
