// Paths, lawns, water and other materials with a visible edge. A surface consists of several areas on top of each
// other, such as a shadow, a dark side and the surface itself. GetDepth() defines the shape of all of them: it returns
// the distance to the edge in world units, which is negative outside of the surface.
#include <algorithm>

#include "engine/view/GroundContour.h"

namespace {
constexpr float LightWidth = .07f;  // width of the line where light falls on an edge, in world units

// Whether the edge of the shape is within a short distance.
bool IsNearEdge(const GroundLayer& layer, const GroundShape& shape, Point position) {
    constexpr float reach = .2f, maxDepth = 1;  // world units
    const float depth = layer.GetDepth(shape, position);
    if (std::fabs(depth) > maxDepth) return false;
    auto isOnOtherSide = [&](Vec offset) { return (layer.GetDepth(shape, position + offset) > 0) != (depth > 0); };
    return isOnOtherSide({0, reach}) || isOnOtherSide({0, -reach}) || isOnOtherSide({reach, 0}) ||
           isOnOtherSide({-reach, 0});
}

// Places pictures along the edge of a surface.
void PaintFringe(const GroundLayer& layer, const GroundTheme::Surface& surface) {
    constexpr float spacing = .34f, maxReach = .8f;  // world units
    layer.ForEachCell({spacing, spacing}, maxReach, [&](GroundLayer::Cell cell) {
        if (layer.GetRandom(cell, GroundLayer::Existence) >= surface.FringeFrequency) return;
        const Point position{(cell.Column + layer.GetRandom(cell, GroundLayer::OffsetX)) * spacing,
                             (cell.Row + layer.GetRandom(cell, GroundLayer::OffsetY)) * spacing};
        if (!IsNearEdge(layer, surface, position) || layer.IsCovered(position)) return;
        const float size = surface.FringeSize * (1 + .25f * layer.GetVariation(cell, GroundLayer::Size));
        GroundLayer::DrawPicture(surface.Fringe, position, size, surface.FringeTint,
                                 layer.GetRandom(cell, GroundLayer::Mirroring) < .5f);
    });
}
// Fills an area with a single color. The next area covers everything that is deeper than `edgeWidth`, so this function
// can leave most of it out.
void FillEdge(const GroundLayer& layer, Color color, float edgeWidth, auto getDepth) {
    const float coveredDepth = 2 * edgeWidth + 2 * GroundContour::ContourStep;
    if (color.A > 0) GroundContour::FillWhere(layer.Area, getDepth, color, coveredDepth);
}

// Paints a surface that is higher than the ground around it, for example a lawn. From bottom to top, it has a shadow, a
// dark side that faces the player, and a light edge.
void PaintRaisedSurface(const GroundLayer& layer, const GroundTheme::Surface& surface, float height) {
    constexpr Vec relativeOffset{-.5f, 1.6f};  // from the ground to the part of the surface that darkens it
    constexpr float shadowStrength = .22f, darkness = .5f;
    auto getDepth = [&](Point position) { return layer.GetDepth(surface, position); };
    const Color shadow = Lerp(surface.Edge, {.02f, .02f, .12f}, darkness).WithAlpha(shadowStrength * surface.Edge.A);
    FillEdge(layer, shadow, height * 2, [&](Point position) { return getDepth(position + relativeOffset * height); });
    FillEdge(layer, surface.Edge, height, [&](Point position) { return getDepth(position + Vec{0, height}); });
    FillEdge(layer, surface.Light, LightWidth, getDepth);

    // The surface leaves the light edge free, which is widest at the side that faces the player.
    constexpr float relativeSideWidth = .4f;
    const float edgeWidth = surface.Light.A > 0 ? LightWidth : 0;
    auto getTopDepth = [&](Point position) {
        return std::min(getDepth(position + Vec{0, edgeWidth}), getDepth(position) - edgeWidth * relativeSideWidth);
    };
    GroundContour::FillWhere(layer.Area, getTopDepth, surface.Color);
}

// Paints a surface that is lower than the ground around it, for example a path. The ground has a light edge, and its
// dark side is visible at the upper edge of the surface.
void PaintSunkenSurface(const GroundLayer& layer, const GroundTheme::Surface& surface, float depthOfStep) {
    constexpr float relativeSideWidth = .25f;  // width of the dark side at the left and right edge
    auto getDepth = [&](Point position) { return layer.GetDepth(surface, position); };
    FillEdge(layer, surface.Light, depthOfStep + LightWidth,
             [&](Point position) { return getDepth(position) + LightWidth; });
    FillEdge(layer, surface.Edge, depthOfStep, getDepth);
    auto getFloorDepth = [&](Point position) {
        return std::min(getDepth(position + Vec{0, depthOfStep}), getDepth(position) - depthOfStep * relativeSideWidth);
    };
    GroundContour::FillWhere(layer.Area, getFloorDepth, surface.Color);
}
}  // namespace

void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Surface& surface) {
    const bool isRaised = surface.StepDown < 0;
    if (isRaised) PaintRaisedSurface(layer, surface, -surface.StepDown);
    else PaintSunkenSurface(layer, surface, surface.StepDown);
    if (surface.Fringe) PaintFringe(layer, surface);
}
