#include "battle/enemies/StripPolygon.h"

#include "engine/pictures/Renderer.h"

Polygon CutAtLine(const Polygon& polygon, Point linePosition, Vec outwards) {
    auto getDistanceBeyondLine = [&](Point point) { return Dot(point - linePosition, outwards); };
    Polygon remaining;
    for (size_t i = 0; i < polygon.size(); i++) {
        const Point corner = polygon[i], nextCorner = polygon[(i + 1) % polygon.size()];
        const float distance = getDistanceBeyondLine(corner), nextDistance = getDistanceBeyondLine(nextCorner);
        if (distance <= 0) remaining.push_back(corner);
        const bool crossesLine = (distance <= 0) != (nextDistance <= 0);
        if (crossesLine) remaining.push_back(Lerp(corner, nextCorner, distance / (distance - nextDistance)));
    }
    return remaining;
}

Polygon Shrink(const Polygon& polygon, float margin) {
    Polygon smaller;
    for (size_t i = 0; i < polygon.size(); i++) {
        const Point previousCorner = polygon[(i + polygon.size() - 1) % polygon.size()], corner = polygon[i],
                    nextCorner = polygon[(i + 1) % polygon.size()];
        const Vec fromPreviousSide = Direction(corner - previousCorner).Rotated(90);
        const Vec fromNextSide = Direction(nextCorner - corner).Rotated(90);
        constexpr float minBluntness = .2f;  // prevents long spikes at sharp corners
        const float bluntness = std::max(minBluntness, 1 + Dot(fromPreviousSide, fromNextSide));
        smaller.push_back(corner + (fromPreviousSide + fromNextSide) * (margin / bluntness));
    }
    return smaller;
}

void DrawPolygon(const Object& strip, const Polygon& polygon, Color color) {
    std::vector<Renderer::Vertex> vertices;
    for (Point corner : polygon) {
        const Vec local{corner.X, -corner.Y / strip.Scale.Y};
        vertices.push_back({.Position = Point() + local * PixelsPerUnit, .Tint = color});
    }
    if (!vertices.empty()) Renderer::DrawPolygon(Renderer::GetWhiteRegion(), vertices);
}

// Like DrawOutline(), but without smooth edges.
static void DrawHardOutline(const Object& strip, const Polygon& polygon, float lineWidth, float startX, Color color) {
    const Polygon inner = Shrink(polygon, lineWidth);
    for (size_t i = 0; i < polygon.size(); i++) {
        const size_t next = (i + 1) % polygon.size();
        const Polygon side{polygon[i], polygon[next], inner[next], inner[i]};
        DrawPolygon(strip, CutAtLine(side, {startX, 0}, {-1, 0}), color);
    }
}

void DrawOutline(const Object& strip, const Polygon& polygon, float lineWidth, float startX, Color color) {
    // Together, several transparent lines of different widths look like a smooth edge.
    constexpr float edgeWidths[] = {.018f, .012f, .006f}, edgeAlpha = .3f;
    for (float width : edgeWidths)
        DrawHardOutline(strip, Shrink(polygon, -width), lineWidth + 2 * width, startX, color.WithAlpha(edgeAlpha));
    DrawHardOutline(strip, polygon, lineWidth, startX, color);
}
